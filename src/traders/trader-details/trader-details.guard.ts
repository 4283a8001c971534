/*
 * Hands leaveDetails the path '/traders' to make this page's deactivation guard.
 */
import { leaveDetails } from '../../kit/list-drawer/leave-details.guard';

export const TraderDetailsDeactivateGuard = leaveDetails('/traders');
