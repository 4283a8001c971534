/*
 * Plays a browser that has not yet decided about notifications, presses the bell, and follows the
 * token through PushRegistration to the signed-in user.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { UserService } from '../../../core/session/user.service';
import { leave, provideApp, signIn } from '../../../testing/app';
import { PushMessagingService } from '../../startup/push-messaging.service';
import { MessagesComponent } from './messages.component';

it('asks for push messages with the next press on the bell, where the browser showed no question before', async () => {
  const notification = {
    permission: 'default',
    requestPermission: vi.fn(async () => (notification.permission = 'granted')),
  };
  vi.stubGlobal('Notification', notification);
  // Rejects until permission is granted, so the attempt made as the component starts saves
  // nothing, and the address expected below can only come from the press.
  const getToken = async () => {
    if (notification.permission !== 'granted') throw new Error('Nobody was asked');
    return 'address of this browser';
  };
  provideApp({
    provide: PushMessagingService,
    useValue: { available: true, getToken, watch: () => NEVER },
  });
  await signIn();
  const { nativeElement } = TestBed.createComponent(MessagesComponent);
  await expect.poll(() => nativeElement.querySelector('button')).toBeTruthy();

  const bell: HTMLElement = nativeElement.querySelector('button');
  bell.click();
  // The first press sets hasAsked before it awaits anything, so this one returns early and the
  // question is put once.
  bell.click();
  const users = TestBed.inject(UserService);
  await expect.poll(() => users.user?.push).toEqual({ web: 'address of this browser' });
  expect(notification.requestPermission).toHaveBeenCalledOnce();
  leave();
  vi.unstubAllGlobals();
});
