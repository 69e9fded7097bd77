// Records the sandbox's videos anew: `node --import tsx scripts/make-videos.mjs`.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { chromium } from '@playwright/test';

import { portrait } from '../sandbox/pictures/portrait.ts';
import { ROOT, findChromium } from './tools.mjs';

const icon = (name, colour = 'white') =>
  readFileSync(join(ROOT, `src/assets/icon/${name}.svg`), 'utf8').replaceAll('currentColor', colour);
const PICTURES = {
  D3: portrait('D3'),
  D6: portrait('D6'),
  walker: icon('home-card-icon/express_appt', '#14302f'),
  camera: icon('appt-preview/vc-white'),
};

const browser = await chromium.launch({ executablePath: findChromium(), args: ['--no-sandbox'] });
const page = await browser.newPage();
for (const name of ['children', 'skin', 'walking', 'sugar']) {
  const content = Buffer.from(await page.evaluate(record, { name, pictures: PICTURES }), 'base64');
  writeFileSync(join(ROOT, `sandbox/data/videos/${name}.mp4`), content);
  console.log(`${name}.mp4  ${Math.round(content.length / 1000)} kB`);
}
await browser.close();

/** Runs in the browser. Whatever moves is back in its place when the video ends, so that it loops without a jump. */
async function record({ name, pictures }) {
  // The player of care tasks lies on its side.
  const [WIDTH, HEIGHT] = name === 'sugar' ? [640, 360] : [360, 640];
  const LENGTH_MS = 4000;
  const [TEAL, MIST, MIST_2, POOL, SAND, APRICOT, LILAC, INDIGO] = [
    ...['#0b5f64', '#eaf6f6', '#cfe7e6', '#a2cfce', '#f6e3cd', '#f3b684', '#dde0f3', '#474e9c'],
  ];
  const canvas = Object.assign(document.createElement('canvas'), { width: WIDTH, height: HEIGHT });
  const pen = canvas.getContext('2d');
  const images = {};
  for (const [key, svg] of Object.entries(pictures)) {
    images[key] = new Image(800, 960);
    images[key].src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
    await images[key].decode();
  }

  const wave = (phase, shift = 0) => Math.sin(2 * Math.PI * (phase + shift));
  const shape = (colour, draw) => {
    pen.fillStyle = colour;
    pen.beginPath();
    draw();
    pen.fill();
  };
  const ground = (colour) => shape(colour, () => pen.rect(0, 0, WIDTH, HEIGHT));
  const circle = (colour, x, y, radius) => shape(colour, () => pen.arc(x, y, radius, 0, 7));
  const block = (colour, x, y, width, height, radius = 0) =>
    shape(colour, () => pen.roundRect(x, y, width, height, radius));
  const arch = (colour, x, top, width, bottom = HEIGHT) =>
    block(colour, x, top, width, bottom - top, [width / 2, width / 2, 0, 0]);
  /** A doctor, cut to the rounded frame. */
  const doctor = (key, x, y, width, height, radius) => {
    pen.save();
    pen.beginPath();
    pen.roundRect(x, y, width, height, radius);
    pen.clip();
    const drawn = Math.max(width, (height * 5) / 6);
    pen.drawImage(images[key], x + (width - drawn) / 2, y, drawn, (drawn * 6) / 5);
    pen.restore();
  };

  const scenes = {
    children(phase) {
      ground(MIST);
      circle(APRICOT, 272, 150 + 10 * wave(phase), 62);
      arch(MIST_2, -50, 250, 190);
      arch(POOL, 230, 300, 190);
      const balloons = [
        [TEAL, 62, 0, 27],
        [APRICOT, 306, 0.35, 23],
        [INDIGO, 180, 0.68, 25],
      ];
      for (const [colour, x, shift, size] of balloons) {
        const y = HEIGHT + 60 - ((phase + shift) % 1) * (HEIGHT + 160);
        const at = x + 10 * wave(phase, shift);
        block(POOL, at - 1, y + size, 2, 64);
        shape(colour, () => pen.ellipse(at, y, size, size * 1.18, 0, 0, 7));
      }
      arch(TEAL, 52, 214, 256);
      doctor('D6', 68, 230 + 3 * wave(phase, 0.25), 224, 420, [112, 112, 0, 0]);
    },

    skin(phase) {
      ground(SAND);
      pen.save();
      pen.translate(262, 128);
      // A ray stands where the next one stood.
      pen.rotate((phase * Math.PI) / 4);
      for (let ray = 0; ray < 8; ray++) {
        pen.rotate(Math.PI / 4);
        block(APRICOT, -5, 66, 10, 26, 5);
      }
      pen.restore();
      circle(APRICOT, 262, 128, 52);
      arch('#efd3b4', -70, 330, 260);
      arch('#f1dabf', 190, 380, 260);
      block('#14302f', 72, 182 + 4 * wave(phase), 216, 396, 34);
      doctor('D3', 82, 192 + 4 * wave(phase), 196, 376, 25);
      const y = 470 + 8 * wave(phase, 0.3);
      circle(TEAL, 76, y, 38);
      pen.drawImage(images.camera, 54, y - 22, 44, 44);
    },

    walking(phase) {
      ground(LILAC);
      circle(APRICOT, 92, 150 + 6 * wave(phase), 56);
      // Each row moves on by one arch.
      for (let index = -1; index < 4; index++) arch('#c9cdec', index * 140 - phase * 140 + 20, 270, 120);
      for (let index = -1; index < 4; index++) arch('#9fa5d8', index * 200 - phase * 200 + 60, 350, 130);
      block(INDIGO, 0, 520, WIDTH, 120);
      for (let index = 0; index < 7; index++) block(LILAC, index * 80 - phase * 160, 574, 40, 6, 3);
      const hop = Math.abs(wave(phase * 2));
      pen.drawImage(images.walker, 45, 274 - 12 * hop, 270, 270);
    },

    /** A drop grows on the side of a fingertip, the strip takes it, and the meter shows a value. */
    sugar(phase) {
      ground(MIST);
      circle(APRICOT, 560, 70, 44);
      arch(MIST_2, 380, 60, 220);
      const grown = Math.min(1, phase / 0.35);
      const isTaken = phase > 0.5;
      const reach = 44 * Math.max(0, Math.min(1, (phase - 0.3) / 0.2) - Math.max(0, (phase - 0.85) / 0.15));
      block('#d9a57c', 96, 110, 108, 300, 54);
      block(SAND, 120, 126, 60, 74, 30);
      if (!isTaken) circle('#b23a26', 208, 176, 12 * grown);
      block('white', 264 - reach, 166, 150, 20, 4);
      if (isTaken && phase < 0.9) block('#b23a26', 264 - reach, 166, 16, 20, 4);
      block(TEAL, 390 - reach, 84, 170, 200, 28);
      block('white', 412 - reach, 110, 126, 84, 14);
      circle(POOL, 475 - reach, 238, 20);
      pen.fillStyle = '#14302f';
      pen.textAlign = 'center';
      pen.font = '700 44px sans-serif';
      pen.fillText(phase > 0.6 && phase < 0.95 ? '5.8' : '– –', 475 - reach, 168);
    },
  };

  const type = 'video/mp4;codecs=avc1.42E01E';
  const recorder = new MediaRecorder(canvas.captureStream(30), { mimeType: type, videoBitsPerSecond: 400_000 });
  const parts = [];
  recorder.ondataavailable = ({ data }) => parts.push(data);
  const stopped = new Promise((resolve) => (recorder.onstop = resolve));
  scenes[name](0);
  recorder.start();
  const start = performance.now();
  await new Promise((resolve) => {
    const next = (now) => {
      const passed = Math.max(0, now - start);
      if (passed >= LENGTH_MS) return resolve();
      scenes[name](passed / LENGTH_MS);
      requestAnimationFrame(next);
    };
    requestAnimationFrame(next);
  });
  recorder.stop();
  await stopped;
  const bytes = new Uint8Array(await new Blob(parts).arrayBuffer());
  return btoa(bytes.reduce((text, byte) => text + String.fromCharCode(byte), ''));
}
