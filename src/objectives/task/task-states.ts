/**
 * Maps a task's state to an icon name, with 'help' for unknown states.
 */
const ICONS: Record<string, string> = {
  created: 'radio_button_unchecked',
  assigned: 'person',
  in_progress: 'play_circle',
  in_review: 'rate_review',
  completed: 'check_circle',
  failed: 'error',
};

export function getTaskIcon(state: string): string {
  return ICONS[state] ?? 'help';
}
