import { admission } from './admission';

describe('admission', () => {
  it.each([
    ['4.4.7.0,4.4.8.0', 'false', 'allowed'],
    [' 4.4.7.0 , 4.4.8.0 ', 'false', 'allowed'],
    ['4.4.9.0', 'false', 'old-version'],
    ['4.4.7.0', 'false', 'allowed'],
    ['4.4.8.0', 'true', 'technical-works'],
    ['4.4.9.0', 'true', 'old-version'],
    ['4.4.9.0', false, 'old-version'],
    ['4.4.9.0', undefined, 'allowed'],
    ['4.4.9.0', 'soon', 'allowed'],
    ['4.4.9.0,next', 'false', 'allowed'],
    [undefined, 'false', 'allowed'],
  ])('versions "%s" and technical works "%s": %s', (supportedVersions, technicalWorks, expected) => {
    expect(admission('4.4.8.0', { supportedVersions, technicalWorks })).toBe(expected);
  });
});
