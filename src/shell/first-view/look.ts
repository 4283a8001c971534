// The first script of every page: a user's own colours, before anything is drawn in others.
import { rememberedLook } from '../../core/appearance/remembered-look';

const { body } = document;
const { scheme, theme } = rememberedLook();
const isLight = scheme === 'auto' ? !matchMedia('(prefers-color-scheme: dark)').matches : scheme === 'light';

if (isLight) body.className = body.className.replace('dark', 'light');
if (theme) body.className = body.className.replace('theme-amber', theme);
