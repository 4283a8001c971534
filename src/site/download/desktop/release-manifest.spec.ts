/*
 * Pins down which lines of an update feed count as installers, using small feeds written inline.
 */
import { readLinuxManifest, readMacManifest } from './release-manifest';

it('finds the disk images of both chips, whatever else is listed', () => {
  // The carriage return and trailing blanks are dropped, and capital ARM64 still counts.
  // Zentaro-old.dmg gives way to the later Intel image; the zip, quoted, blockmap and path lines
  // match nothing.
  const feed = [
    'version: 0.0.183',
    '  - url: Zentaro-0.0.183-ARM64.dmg\r',
    '  - url: Zentaro-old.dmg',
    '  - url: Zentaro-0.0.183.dmg  ',
    '  - url: Zentaro-0.0.183.zip',
    '  - url: "Zentaro-quoted.dmg"',
    '  - url: Zentaro.dmg.blockmap',
    'path: Zentaro-path.dmg',
  ].join('\n');
  expect(readMacManifest(feed)).toEqual({
    macArm64: 'Zentaro-0.0.183-ARM64.dmg',
    macX64: 'Zentaro-0.0.183.dmg',
  });
});

it.each([
  ['the first path', 'path: A 1.AppImage\r\npath: B.AppImage', { linux: 'A 1.AppImage' }],
  ['no indented path', '  path: A.AppImage', {}],
  ['no other spelling', 'path: A.appimage', {}],
  ['no quoted name', 'path: "A.AppImage"', {}],
  ['nothing of the next line', 'path:\nA.AppImage', {}],
])('reads %s for Linux', (_, feed, installers) => {
  expect(readLinuxManifest(feed)).toEqual(installers);
});
