export interface Insets {
  top: number;
  bottom: number;
  left: number;
  right: number;
}

/** How far the phone's own bars and corners reach into the page, in pixels. */
export async function safeAreaInsets(): Promise<Insets> {
  const { SafeArea } = await import('capacitor-plugin-safe-area');
  return (await SafeArea.getSafeAreaInsets()).insets;
}
