import { inject, Service } from '@angular/core';
import { RedirectCommand, Router, type ActivatedRouteSnapshot, type Resolve } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import type { Objective } from '../records/objective';
import { ObjectivesService } from './objectives.service';
import { ScrumboardService, type TaskCard } from './scrumboard.service';

/** Without the list, the user stays where they are; where that is nowhere yet, the page says what is wrong. */
@Service()
export class ObjectiveListResolver implements Resolve<Objective[]> {
  private readonly store = inject(ObjectivesService);
  private readonly router = inject(Router);

  async resolve(): Promise<Objective[]> {
    try {
      return await this.store.loadObjectives();
    } catch (error) {
      if (this.router.navigated) throw error;
      return [];
    }
  }
}

/** An objective that can't be read leads to the list. */
@Service()
export class ObjectiveBoardResolver implements Resolve<Objective> {
  private readonly store = inject(ObjectivesService);
  private readonly router = inject(Router);

  async resolve(route: ActivatedRouteSnapshot): Promise<Objective | RedirectCommand> {
    try {
      return await this.store.getObjective(route.params['boardId']);
    } catch (error) {
      console.error(error);
      return new RedirectCommand(this.router.parseUrl('/scrumboard'));
    }
  }
}

/** A task that can't be read leaves the user where they are; where that is nowhere yet, on its board. */
@Service()
export class TaskResolver implements Resolve<TaskCard> {
  private readonly cards = inject(ScrumboardService);
  private readonly router = inject(Router);

  async resolve({ params, parent }: ActivatedRouteSnapshot): Promise<TaskCard | RedirectCommand> {
    try {
      return await firstValueFrom(this.cards.getCard(params['cardId']));
    } catch (error) {
      if (this.router.navigated) throw error;
      const board = this.router.createUrlTree(['/scrumboard', parent!.params['boardId']]);
      return new RedirectCommand(board);
    }
  }
}
