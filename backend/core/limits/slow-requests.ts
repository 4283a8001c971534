import type { EventEmitter } from 'node:events';
import type { IncomingMessage } from 'node:http';
import type { Socket } from 'node:net';
import { networkOf } from './concurrency-limit.ts';

// A guard against slow requests ("Slowloris"), which begin and never end.

/** How many may be on their way at once: those of pages and programs take milliseconds. */
const MOST = { caller: 20, all: 200 };
/** In bytes: what is shorter takes no more room than the connection that brings it. */
const SHORT = 10_000;

interface Transport {
  name: string;
  socket?: EventEmitter & { _socket: Socket };
}
type MessageConnection = EventEmitter & { request: IncomingMessage; transport: Transport };

/**
 * Requests and messages of which only a part is here yet. Who never ends them would fill the memory. So where there are
 * too many, the one that began first goes, with its connection: others can always send theirs.
 */
export class SlowRequests {
  private readonly callers = new Map<Socket, string>();

  followRequest(request: IncomingMessage): void {
    if (lengthOf(request) <= SHORT) return;
    const { headers, socket } = request;
    const end = () => this.callers.delete(socket);
    request.once('end', end).once('close', end);
    this.begin(socket, networkOf(headers));
  }

  /** A connection of the socket layer, through which message after message comes. */
  followMessages(connection: MessageConnection): void {
    const caller = networkOf(connection.request.headers);
    const follow = ({ name, socket: messages }: Transport) => {
      if (name !== 'websocket') return; // then they are requests
      const { _socket: socket } = messages!;
      let read = socket.bytesRead;
      const end = () => {
        read = socket.bytesRead;
        this.callers.delete(socket);
      };
      messages!.on('message', end).once('close', end);
      socket.prependListener('data', () => {
        if (socket.bytesRead - read > SHORT && !this.callers.has(socket)) this.begin(socket, caller);
      });
    };
    follow(connection.transport);
    connection.on('upgrading', follow);
  }

  private begin(socket: Socket, caller: string): void {
    this.callers.set(socket, caller);
    const all = [...this.callers.keys()];
    const own = all.filter((one) => this.callers.get(one) === caller);
    const [first] = own.length > MOST.caller ? own : all.length > MOST.all ? all : [];
    if (!first) return;
    this.callers.delete(first);
    first.destroy();
  }
}

/** In bytes; infinite where it isn't said before. */
export function lengthOf({ headers }: IncomingMessage): number {
  return 'transfer-encoding' in headers ? Infinity : Number(headers['content-length'] ?? 0);
}
