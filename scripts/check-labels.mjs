// Every label key in the code has an English and an Arabic text, and our own keys have them in the app itself.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT, filesBelow } from './tools.mjs';

/**
 * How many keys in the code have their English only in the sandbox's table, and how many of the built-in texts their
 * Arabic. Any provider's table has these, so neither number ever grows: a new text of ours is built in.
 */
const OF_PROVIDERS = { English: 454, Arabic: 2910 };

const ADDRESS = ['STATE', 'CITY', 'TOWN', 'PINCODE'];
/** What the code puts at the end of a composed key. Empty: a form field's name, which shows at once when it lacks a text. */
const ENDINGS = {
  'ADDRFORM#FORM#LABEL#': ['ADDRTYPE', 'ADDRLN1', 'ADDRLN2', 'APPLYALL', ...ADDRESS],
  'CHART#MARK#': ['HIGH', 'LOW'],
  'CHART#PERIOD#': ['1W', '2W', '1M', '2M', '1Y', 'MAX'],
  'COMMONSEARCH#GROUPTITLE#LABEL#': ['vx_idx_clinics', 'vx_idx_practitioner', 'vx_idx_skill', 'vx_idx_speciality'],
  'FILTERDOC#MODAL#TITLE#': ['FILTER', 'SORT'],
  'FINDDOC#CONFIRM#ERROR#': ['NOTMOVED', 'NOTBOOKED'],
  'FLOWSHEET#GOAL#': ['8', '7', '6.5', '5.7'],
  'HOMECARE#SERVICE#FORM#LABEL#': ADDRESS,
  'LOCERR#MSG#LOCATION#': ['DENIED', 'TURNOFF'],
  'LOCERR#TITLE#LOCATION#': ['DENIED', 'TURNOFF'],
  'PAT_REGISTRATION#BREADCRUMB#TITLE#': ['BASIC', 'CONTACT', 'FINANCE'],
  'PAT_REGISTRATION#FORM#LABEL#': [],
  'PLH#': [],
  'REPORTS#ACTIONSHEET#LABEL#': ['ACTIONSREPORT', 'ACTIONSPRES'],
  'SHARE#REPORTTYPE#': ['CLNT', 'LBIN', 'RDIN'],
  'SLOTS#MOBILE#LABEL#': ['PREVMONTH', 'NEXTMONTH', 'PREVDATES', 'NEXTDATES'],
};

const KEY = /(['"`])([A-Z][A-Z0-9_-]*(?:#+[\w/ -]+)+)\1/g;
const COMPOSED = /(?:`([A-Z][A-Z0-9_-]*#[\w#-]*)\$\{|'([A-Z][A-Z0-9_-]*#(?:[\w-]+#)*)' \+)/g;

const read = (path) => JSON.parse(readFileSync(join(ROOT, path), 'utf8'));
const BUILT_IN = 'src/app/core/labels/built-in';
const ours = { English: read(`${BUILT_IN}.json`), Arabic: read(`${BUILT_IN}.ar.json`) };
const served = { English: read('sandbox/data/labels/en.json'), Arabic: read('sandbox/data/labels/ar.json') };

const problems = [];
const used = new Map();
for (const file of filesBelow('src/app')) {
  if (!/\.(ts|html)$/.test(file) || file.endsWith('.spec.ts')) continue;
  const lines = readFileSync(join(ROOT, file), 'utf8').split('\n');
  lines.forEach((line, index) => {
    const place = `${file}:${index + 1}`;
    for (const [, , key] of line.matchAll(KEY)) used.set(key, place);
    for (const [, inTemplate, added] of line.matchAll(COMPOSED)) {
      const start = inTemplate ?? added;
      const endings = ENDINGS[start];
      if (endings === undefined) problems.push(`${place}  ENDINGS in scripts/check-labels.mjs lacks "${start}"`);
      for (const ending of endings ?? []) used.set(start + ending, place);
    }
  });
}
for (const [key, place] of used) {
  if (!(key in ours.English) && !(key in served.English)) problems.push(`${place}  no text for "${key}"`);
}
for (const key of new Set([...Object.keys(ours.English), ...Object.keys(served.English)])) {
  if ((served.English[key] || ours.English[key]) && !ours.Arabic[key] && !served.Arabic[key])
    problems.push(`no Arabic text for "${key}"`);
}

const onlyServed = {
  English: [...used.keys()].filter((key) => !ours.English[key] && served.English[key]),
  Arabic: Object.keys(ours.English).filter((key) => !ours.Arabic[key] && served.Arabic[key]),
};
for (const [language, keys] of Object.entries(onlyServed)) {
  const extra = keys.length - OF_PROVIDERS[language];
  if (extra > 0)
    problems.push(`${extra} of our own keys have their ${language} in sandbox/data/labels, not in ${BUILT_IN}*`);
}

if (problems.length) console.error(problems.join('\n'));
console.log(`Text keys: ${used.size}, ${problems.length} problems.`);
process.exit(problems.length ? 1 : 0);
