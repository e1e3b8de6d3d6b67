import { existsSync, readdirSync, readFileSync } from 'node:fs';

const line = '-'.repeat(80);
/** The folders and files of a plugin that get into the phone's app. */
const nativeParts = ['android', 'capacitor', 'ios', 'Sources'];

/** All licences in the app. Angular's list lacks native parts of plugins, and the shell around the page. */
export function allLicences(packed: string): string {
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
  const missing = Object.keys(dependencies).filter(
    (name) =>
      !packed.includes(`Package: ${name}\n`) &&
      nativeParts.some((part) => existsSync(`node_modules/${name}/${part}`)),
  );
  return [packed.trimEnd(), ...missing.map(licenceOf), ''].join(`\n${line}\n`);
}

function licenceOf(name: string): string {
  const folder = `node_modules/${name}`;
  const { license } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
  const file = readdirSync(folder).find((entry) => /^licen[cs]e/i.test(entry));
  const text = file ? readFileSync(`${folder}/${file}`, 'utf8').trim() : '';
  return `Package: ${name}\nLicense: "${license}"\n\n${text}`;
}
