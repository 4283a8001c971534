import { inject } from '@angular/core';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { BackendService } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';
import { environment } from '../../core/environment';
import { AuthService } from '../../core/session/auth.service';
import { hasSession } from '../../core/session/token';
import { LoggerService } from '../../kit/logger/logger.service';

/** Tells when the connection is lost and found again, and brings the page up to date then. */
export function followConnection(): void {
  const { app } = inject(BackendService);
  const auth = inject(AuthService);
  const queries = inject(QueryService);
  const notices = inject(SnackBarService);
  const logger = inject(LoggerService);

  let standing = '';

  /** Each attempt to reconnect tells the same again: a notice that was opened anew would flicker. */
  async function notify(message: string, duration?: number): Promise<void> {
    if (message === standing) return;
    const notice = await notices.mention(message, duration);
    if (!notice) return;
    standing = message;
    notice.afterDismissed().subscribe(() => {
      if (standing === message) standing = '';
    });
  }

  // The socket passes on what its manager tells of reconnections.
  const socket = app.io as { connected: boolean; on(event: string, listener: () => void): void };
  const greet = () => {
    logger.trace(`Connected to ${environment.api.url}`);
    void notify('Connected', 1500);
    if (!hasSession()) return;
    // Already under way since the connection was lost or begun; this is where a failure is told.
    app.reAuthenticate().catch((error: Error) => {
      logger.error('Error authenticating', error);
      notices.open(`Error authenticating ${error.message}`, '', 'right', 'top', '', 3000);
      auth.refresh(); // a refusal has taken the token away
    });
  };
  if (socket.connected) greet();
  socket.on('connect', greet);
  queries.watchReconnection().subscribe(() => void queries.invalidate());
  socket.on('reconnect_attempt', () => {
    logger.trace('Reconnecting...');
    void notify('Reconnecting...');
  });
  socket.on('connect_error', () => logger.trace('Connection error'));
  app.on('disconnect', () => {
    logger.trace('Disconnected');
    void notify('Disconnected');
  });
}
