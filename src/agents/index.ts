export { ComposerComponent } from './talk/composer.component';
export { SessionMenuComponent } from './talk/session-menu.component';
export { bubbleOf, endsTurn, openQuestion } from './talk/message-kinds';
export { replied, Talk, type TalkLine, type TalkMessage } from './talk/talk';
export { TalkLines } from './talk/talk-lines';
export { ThreadComponent } from './talk/thread.component';
