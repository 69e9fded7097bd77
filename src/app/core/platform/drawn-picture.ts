/** An older iPhone leaves a canvas blank that has 16.8 million or more. */
const MAX_PIXELS = 16_000_000;

/** The picture upright, whatever way the camera was held: never larger than it was, nor than phones can draw. */
export async function drawPicture(
  source: Blob | string,
  { targetWidth = Infinity, targetHeight = Infinity, ground = '' } = {},
): Promise<HTMLCanvasElement> {
  const address = typeof source === 'string' ? source : URL.createObjectURL(source);
  try {
    const picture = await load(address);
    const { naturalWidth: width, naturalHeight: height } = picture;
    const scale = Math.min(1, targetWidth / width, targetHeight / height, Math.sqrt(MAX_PIXELS / (width * height)));
    const canvas = document.createElement('canvas');
    canvas.width = Math.round(width * scale);
    canvas.height = Math.round(height * scale);
    const context = canvas.getContext('2d')!;
    if (ground) {
      context.fillStyle = ground;
      context.fillRect(0, 0, canvas.width, canvas.height);
    }
    context.drawImage(picture, 0, 0, canvas.width, canvas.height);
    return canvas;
  } finally {
    if (address !== source) URL.revokeObjectURL(address);
  }
}

/** Not as a bitmap of its own: that would have to hold all pixels of the file. */
function load(address: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const picture = new Image();
    picture.crossOrigin = 'anonymous';
    picture.onload = () => resolve(picture);
    picture.onerror = () => reject(new Error('The picture could not be loaded.'));
    picture.src = address;
  });
}
