import { HttpClient } from '@angular/common/http';
import { afterNextRender, computed, inject, Injector, Service } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import {
  BehaviorSubject,
  defer,
  filter,
  firstValueFrom,
  from,
  map,
  merge,
  mergeWith,
  of,
  switchMap,
  take,
  tap,
  type Observable,
} from 'rxjs';
import { ConfigService } from '../../kit/config/config.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { MINUTE } from '../../records/time';
import type { Page } from '../backend/backend.service';
import { QueryService, type ServerEvent } from '../backend/query.service';
import { environment } from '../environment';
import type { Country, User, UserAppearance } from '../../records/user';
import { rememberLook } from '../appearance/remembered-look';
import { RecordWrites } from '../store/record-writes.service';
import { takeEarly } from './early-answers';

const KEY = ['users'];

/** The signed-in user, held in the query cache under the key ["users"]. */
@Service()
export class UserService {
  private readonly http = inject(HttpClient);
  private readonly queries = inject(QueryService);
  private readonly records = inject(RecordWrites);
  private readonly kit = inject(ConfigService);
  private readonly logger = inject(LoggerService);
  private readonly injector = inject(Injector);

  // Disabled: the entry changes through this store alone. Observing it for good keeps it in the cache.
  private readonly query = injectQuery(() => ({
    queryKey: KEY,
    queryFn: () => firstValueFrom(this.get().pipe(map(({ data }) => data[0]))),
    enabled: false,
    staleTime: 5 * MINUTE,
  }));

  readonly _userSignal = this.query.data;
  readonly user$ = toObservable(this._userSignal).pipe(filter((user) => !!user));

  /** Whether somebody is signed in; what needs a session waits for it. */
  readonly signedIn = computed(() => !!this._userSignal());

  private readonly countries = new BehaviorSubject<Country[] | null>(null);
  readonly countries$ = this.countries.asObservable();

  constructor() {
    // Money and times in one window mustn't stay as another window has left them: each page would mix two currencies, or
    // two clocks. What was announced before this one was connected has reached nobody.
    merge(this.user$.pipe(take(1)), this.queries.watchReconnection())
      .pipe(
        switchMap(async () => this.user && this.latest(this.user._id).catch(() => undefined)),
        mergeWith(this.watchOwn<User>('patched')),
        takeUntilDestroyed(),
      )
      .subscribe((stored) => {
        const { user } = this;
        if (!user || !stored) return;
        const { displayCurrency, timezone } = stored;
        if (user.displayCurrency !== displayCurrency || user.timezone !== timezone)
          this.user = { ...user, displayCurrency, timezone };
      });
  }

  /** The user as the cache holds it at this moment; signal and stream follow a turn later. */
  get user(): User | undefined {
    return this.queries.getData<User>(KEY);
  }

  set user(user: User) {
    this.queries.setData(KEY, user);
    rememberLook(user.appearance);
  }

  /** Nobody is signed in any more. */
  forget(): void {
    rememberLook();
    void this.queries.queryClient.resetQueries({ queryKey: KEY, exact: true });
  }

  /** Milliseconds since the user was last loaded or changed. */
  get age(): number {
    return Date.now() - (this.queries.queryClient.getQueryState(KEY)?.dataUpdatedAt ?? 0);
  }

  /** Loads the user anew and takes over the look that was saved with it. */
  get(): Observable<Page<User>> {
    const ask = () => this.http.get<Page<User>>(`${environment.api.url}/users`);
    // Looked for with each try: who hears nothing and tries again asks anew.
    return defer(() => {
      const early = takeEarly<Page<User>>('users')?.then((page) => this.whenDrawn(page));
      return early ? from(early).pipe(switchMap((page) => (page ? of(page) : ask()))) : ask();
    }).pipe(
      tap(({ data: [user] }) => {
        this.logger.info('User', user);
        this.applyAppearance(user);
        this.user = user;
      }),
    );
  }

  async update({ _id, ...changes }: Partial<User> & { _id: string }): Promise<User> {
    return this.change(_id, () => changes);
  }

  /** For changes that are made from the record itself: another window may have saved it since. */
  async change(_id: string, changesOf: (user: User) => Partial<User>): Promise<User> {
    const user = await this.records.change<User>('users', _id, changesOf);
    this.user = user;
    return user;
  }

  /** Saves what was chosen of the look; the rest stays as it is stored, or is taken from `otherwise`. */
  saveAppearance(chosen: UserAppearance, otherwise: UserAppearance = {}): Promise<User> {
    return this.change(this.user!._id, ({ appearance }) => ({
      appearance: { ...otherwise, ...appearance, ...chosen },
    }));
  }

  async onboard(data: object): Promise<unknown> {
    const users = this.queries.service('users') as unknown as { onboard(data: object): Promise<unknown> };
    const answer = await users.onboard(data);
    this.logger.debug('onboard', answer);
    return answer;
  }

  getCountries(): Observable<Country[]> {
    return this.http
      .get<Country[]>('api/apps/contacts/countries')
      .pipe(tap((countries) => this.countries.next(countries)));
  }

  watch(event: ServerEvent, path = 'users'): Observable<unknown> {
    return this.queries.on(path, event);
  }

  /** The same for the user's own records alone: staff hear of everybody's. */
  watchOwn<T>(event: ServerEvent, path = 'users'): Observable<T> {
    return this.queries
      .on<T & { _id: string; userId?: string }>(path, event)
      .pipe(filter(({ _id, userId = _id }) => userId === this.user?._id));
  }

  /** As it is stored now, maybe changed by another window. */
  private latest(id: string): Promise<User> {
    return this.queries.service('users').get<User>(id);
  }

  /** What enters the cache before anything was drawn reaches none of its observers. */
  private whenDrawn<T>(value: T): Promise<T> {
    return new Promise((resolve) => afterNextRender(() => resolve(value), { injector: this.injector }));
  }

  private applyAppearance({ appearance }: User): void {
    if (!appearance) return;
    const { scheme, theme, layout } = appearance;
    this.kit.set({ ...(scheme && { scheme }), ...(theme && { theme }), ...(layout && { layout }) });
    this.logger.debug('Applied user appearance settings', scheme, theme, layout);
  }
}
