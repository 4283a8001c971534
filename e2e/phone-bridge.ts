import type { Page } from 'playwright-core';

interface PhoneSettings {
  platform: 'ios' | 'android';
  /** What the native side answers, by "Plugin.method"; nothing for the others. */
  answers?: Record<string, unknown>;
}

/** What the fake phone lets a test see and do. */
interface FakePhone {
  calls: string[];
  answers: Record<string, unknown>;
  /** Lets the native side report something, by "Plugin.event". */
  report(name: string, event: unknown): void;
}

declare global {
  interface Window {
    phone: FakePhone;
  }
}

/** From its next load on, the page believes that it runs in a phone's application. */
export async function putIntoPhone(page: Page, settings: PhoneSettings): Promise<void> {
  await page.addInitScript(({ platform, answers }) => {
    // prettier-ignore
    const plugins = {
      AppTrackingTransparency: ['requestPermission'],
      App: [], CapacitorUpdater: ['getLatest', 'notifyAppReady', 'set'],
      Device: ['getId', 'getInfo'], Dialog: ['confirm'],
      PushNotifications: ['register', 'requestPermissions', 'unregister'],
      SafeArea: ['getSafeAreaInsets'], SocialLogin: ['initialize', 'login'], SplashScreen: ['hide'],
    };
    const listeners: [name: string, listen: (event: unknown) => void][] = [];
    const phone: FakePhone = {
      calls: [],
      report: (name, event) => {
        for (const [wanted, listen] of listeners) if (wanted === name) listen(event);
      },
      answers: {
        'Device.getId': { identifier: 'A1B2C3D4-E5F6-7890-ABCD-EF1234567890' },
        'Device.getInfo': { platform },
        'SafeArea.getSafeAreaInsets': { insets: { top: 47, bottom: 34, left: 0, right: 0 } },
        ...answers,
      },
    };
    const native = {
      getPlatform: () => platform,
      isNativePlatform: () => true,
      PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
        name,
        methods: [
          ...methods.map((method) => ({ name: method, rtype: 'promise' })),
          { name: 'addListener', rtype: 'callback' },
          { name: 'removeListener', rtype: 'promise' },
        ],
      })),
      nativePromise: async (plugin: string, method: string) => {
        phone.calls.push(`${plugin}.${method}`);
        return phone.answers[`${plugin}.${method}`];
      },
      nativeCallback: (
        plugin: string,
        _method: string,
        { eventName }: { eventName: string },
        listen: (event: unknown) => void,
      ) => listeners.push([`${plugin}.${eventName}`, listen]),
    };
    // The marks by which the bridge's own package tells the platforms apart.
    const mark = platform === 'ios' ? { webkit: { messageHandlers: { bridge: {} } } } : { androidBridge: {} };
    Object.assign(window, { phone, Capacitor: native, ...mark });
  }, settings);
}
