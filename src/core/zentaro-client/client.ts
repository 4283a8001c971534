import authentication, {
  AuthenticationClient,
  type AuthenticationClientOptions,
} from '@feathersjs/authentication-client';
import { feathers, type Application } from '@feathersjs/feathers';
import type { SocketService } from '@feathersjs/socketio-client';
import type { Socket } from 'socket.io-client';
import { definitions } from './definitions';

/** The socket transport: makes the client's side of a back-end service. */
export interface Connection {
  (app: Application): void;
  service(path: string): SocketService;
}

interface CallParams {
  /** Only this travels to the back end. */
  query?: object;
  /** Whether the call belongs to a change that the user wants; unless said here, the method tells. */
  isChange?: boolean;
}

/** A back-end service as the client calls it. Every call rejects with the back end's error record. */
export interface ServiceClient {
  find<T = unknown>(params?: CallParams): Promise<T>;
  get<T = unknown>(id: string, params?: CallParams): Promise<T>;
  create<T = unknown>(data: object, params?: CallParams): Promise<T>;
  update<T = unknown>(id: string, data: object, params?: CallParams): Promise<T>;
  /** The id null stands for every record that the user may change. */
  patch<T = unknown>(id: string | null, data: object, params?: CallParams): Promise<T>;
  remove<T = unknown>(id: string | null, params?: CallParams): Promise<T>;
  on<T = unknown>(event: string, listener: (record: T) => void): this;
  once<T = unknown>(event: string, listener: (record: T) => void): this;
  removeListener<T = unknown>(event: string, listener: (record: T) => void): this;
  removeAllListeners(event?: string): this;
}

export interface BackendApp extends Omit<Application, 'service' | 'services'> {
  io: Socket;
  service(path: string): ServiceClient;
  services: Record<string, ServiceClient | undefined>;
}

/** All tabs share the kept token: an answer to one that was merely shown again must not touch a newer one. */
class StoredTokenClient extends AuthenticationClient {
  private shownToken?: string;

  override authenticate(...[request, params]: Parameters<AuthenticationClient['authenticate']>) {
    if (request) this.shownToken = request['accessToken'];
    return super.authenticate(request, params);
  }

  override async setAccessToken(accessToken: string): Promise<unknown> {
    return accessToken === this.shownToken ? accessToken : super.setAccessToken(accessToken);
  }

  override async removeAccessToken(): Promise<unknown> {
    const isNewer = this.shownToken && (await this.getAccessToken()) !== this.shownToken;
    return isNewer ? null : super.removeAccessToken();
  }

  override handleSocket(socket: Socket): void {
    socket.on('disconnect', () => {
      // A failure reaches the calls that wait for it.
      if (this.authenticated) this.reAuthenticate(true).catch(() => undefined);
    });
  }

  /** Takes the token from the storage alone: an address that carries one belongs to the sign-in pages. */
  override async getAccessToken(): Promise<string | null> {
    return (await this.storage.getItem(this.options.storageKey)) ?? null;
  }
}

/** Makes the real-time client that knows all services of the back end. */
export function createClient(
  connection: Connection,
  authenticationOptions: Partial<AuthenticationClientOptions> = {},
): BackendApp {
  const app = feathers();
  app.configure(connection);
  app.configure(authentication({ Authentication: StoredTokenClient, ...authenticationOptions }));
  app.set('connection', connection);
  for (const define of definitions) app.configure(define);
  return app as unknown as BackendApp;
}
