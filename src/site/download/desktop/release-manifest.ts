export interface Installers {
  macArm64?: string;
  macX64?: string;
  linux?: string;
}

/** File names of the disk images that an update feed lists; of two for the same chip the later one. */
export function readMacManifest(text: string): Installers {
  const installers: Installers = {};
  for (const [, name] of text.matchAll(/^[^\S\n]*-[^\S\n]*url:[^\S\n]*(\S.*?\.dmg)[^\S\n]*$/gm)) {
    installers[name.toLowerCase().includes('arm64') ? 'macArm64' : 'macX64'] = name;
  }
  return installers;
}

export function readLinuxManifest(text: string): Installers {
  const linux = /^path:[^\S\n]*(\S.*?\.AppImage)[^\S\n]*$/m.exec(text)?.[1];
  return linux ? { linux } : {};
}
