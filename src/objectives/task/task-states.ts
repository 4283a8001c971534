import { capitalised } from '../priority';

const ICONS: Record<string, string> = {
  created: 'feather:circle',
  assigned: 'heroicons_outline:user',
  in_progress: 'heroicons_outline:play-circle',
  in_review: 'heroicons_outline:chat-bubble-left-ellipsis',
  completed: 'heroicons_outline:check-circle',
  failed: 'heroicons_outline:exclamation-circle',
};

export function getTaskIcon(state: string): string {
  return ICONS[state] ?? 'heroicons_outline:question-mark-circle';
}

/** "in_review" is "In Review". */
export function stateInWords(state: string): string {
  return state.split('_').map(capitalised).join(' ');
}
