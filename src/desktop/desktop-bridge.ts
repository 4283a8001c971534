export interface UpdaterNotice {
  event: string;
  version?: string;
  message?: string;
}

/** What the desktop shell offers the page, and all that the page knows of it. */
export interface DesktopBridge {
  onNavigate(open: (url: string) => void): void;
  setMenuVisible(visible: boolean): void;
  onUpdater(notify: (notice: UpdaterNotice) => void): void;
  installUpdate(): void;
}

declare global {
  interface Window {
    zentaroDesktop?: DesktopBridge;
  }
}

/** The word by which the shell's windows are known in the user agent. */
const MARKER = 'ZentaroDesktop';

export function isDesktopShell(): boolean {
  return typeof navigator !== 'undefined' && navigator.userAgent.includes(MARKER);
}

export function desktopBridge(): DesktopBridge | undefined {
  return typeof window === 'undefined' ? undefined : window.zentaroDesktop;
}
