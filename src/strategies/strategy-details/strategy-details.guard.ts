/*
 * Makes the guard that the details route asks before it is left.
 */
import { leaveDetails } from '../../kit/list-drawer/leave-details.guard';

export const StrategyDetailsDeactivateGuard = leaveDetails('/strategies');
