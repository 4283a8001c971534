/*
 * Checks that focus and a press made in the outline pass to their twins in the page when the
 * outline goes.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { SplashScreenService } from './splash-screen.service';

it('gives the page what the outline had: the focus on a link, and the press of a button without a name', () => {
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  // The same markup stands in both places. The link is found again by its `href`, the button,
  // having no label, as `version-footer > button`.
  const menu =
    '<nav><a href="/traders">Traders</a></nav><version-footer><button>v1</button></version-footer>';
  document.body.innerHTML = `<div id="splash">${menu}</div><main>${menu}</main>`;
  // The outline comes first in the document, so this and the next line pick its elements.
  document.querySelector('a')!.focus();
  document.querySelector('button')!.dataset['pressed'] = '';
  const pressed = vi.fn();
  document.querySelector<HTMLElement>('main button')!.onclick = pressed;

  TestBed.inject(SplashScreenService).hide();
  expect(document.activeElement?.closest('#splash')).toBeTruthy(); // until the page is drawn
  // Runs the render that `hide` waits for; the handover happens in it, as nothing is being held
  // down.
  TestBed.tick();
  expect(document.getElementById('splash')).toBeNull();
  expect(document.activeElement).toBe(document.querySelector('main a'));
  expect(pressed).toHaveBeenCalledOnce();
});
