/*
 * Plays the affiliate programme through as visitors, partners and staff calling a running backend,
 * and checks the arithmetic of commissions and payouts on `settle` alone, at times that the tests
 * choose. The tests share the server and two clients from one `useBackend` call, so contracts,
 * coupons and earnings of earlier tests are still there for later ones. Hence new accounts and
 * coupon codes have names of their own, and two tests archive the contract that they have
 * activated. Conversions and commissions follow some time after the call that causes them, so they
 * are awaited with `vi.waitFor`.
 */
import { expect, it, vi } from 'vitest';
import type {
  AffiliateCommission,
  AffiliateContract,
  AffiliateReferral,
} from '../../src/records/affiliate.ts';
import { connect, PATIENCE, useBackend, type Client } from '../testing.ts';
import { settle, sumOf, type Book, type Referral } from './earnings.ts';
import { FIRST_CONTRACT } from './seed.ts';

const TERMS = {
  name: 'Spring',
  commissionType: 'percentage',
  defaultCommissionRate: 10,
  recurringCommissions: true,
  cookieWindowDays: 45,
  minimumPayoutThreshold: 50,
  commissionMaturityDays: 14,
  couponDiscount: { type: 'percentage', value: 20 },
  tiers: [{ name: 'Gold', minReferrals: 1, commissionRate: 25 }],
};

const { server, demo, admin: staff } = useBackend();

/**
 * Signs in with the address the account was created with, and only then moves it to one at
 * example.test, straight in the records and without a confirmation. The tests count on such an
 * account becoming a paying referral, although nothing here sets `isVerified`. `more` may add
 * fields, but mustn't replace the email or password, since `signIn` uses those of `account`.
 */
async function signUp(name: string, more = {}): Promise<Client> {
  const client = await connect(server.port);
  const account = { email: `${name}@test.anonymous.zentaro.local`, password: 'Long-Enough-1' };
  const { _id } = await client.call('create', 'users', { name, agreements: true, ...account, ...more }, {});
  await client.signIn(account);
  await server.backend.records('users').patch(_id, { email: `${name}@example.test` });
  return client;
}

/**
 * Newest first, so that tests can take the latest record as the first element. `query` is spread
 * last and can replace the order or the limit.
 */
const list = async (client: Client, path: string, query = {}) =>
  (await client.call('find', path, { $sort: { createdAt: -1 }, $limit: 200, ...query })).data;

it('turns a visitor of a partner into a referral and a commission, which both they and staff hear of', async () => {
  const draft = await staff.call('create', 'affiliates/contracts', TERMS, {});
  expect(draft).toMatchObject({ status: 'draft', version: 2 });
  const partner = await signUp('partner');
  // The draft has version 2 but is hidden from partners, by list as by id: asking for it gives
  // 404, as if it didn't exist.
  expect(await list(partner, 'affiliates/contracts')).toMatchObject([{ version: 1 }]);
  await expect(partner.call('get', 'affiliates/contracts', draft._id, {})).rejects.toMatchObject({
    code: 404,
  });
  await staff.call('patch', 'affiliates/contracts', draft._id, { status: 'active' }, {});

  // Two requests at once: a profile takes the id of its account, so the second one must fail.
  // Sorting the outcomes leaves open which of them wins.
  const joins = [{}, {}].map(() => partner.call('create', 'affiliates', {}, {}));
  expect((await Promise.allSettled(joins)).map(({ status }) => status).sort()).toEqual([
    'fulfilled',
    'rejected',
  ]);
  const [profile] = await list(partner, 'affiliates');
  // The contract activated last is the one a new partner gets. With nothing earned yet, the
  // balance of $0.00 is below its threshold of 50.
  expect(profile).toMatchObject({ contractId: draft._id, isEligibleForPayouts: false });
  expect(profile.payoutEligibilityReason).toContain('from $50.00');

  const { referralCode, _id: affiliateId } = profile;
  const click = { referralCode, landingPage: '/sign-up' };
  const response = await fetch(`${server.url}/affiliates/clicks`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(click),
  });
  // `toEqual` makes sure that the visitor learns nothing but the window. The 45 comes from the
  // partner's contract; without one it would be 30.
  expect(await response.json()).toEqual({ cookieWindowDays: 45 });
  const invented = {
    name: 'Nobody',
    agreements: true,
    email: 'nobody@nowhere.test',
    password: 'Long-Enough-1',
    referralCodeUsed: referralCode,
  };
  await partner.call('create', 'users', invented, {});
  const phone = 'device@phone.anonymous.zentaro.local';
  await partner.call('create', 'users', { ...invented, email: phone }, {});
  const friend = await signUp('friend', { referralCodeUsed: referralCode });

  for (const { events } of [partner, staff])
    await vi.waitFor(() => {
      // Clients collect events as pairs of name and record. Until the event has come this gives
      // undefined, the expectation fails and `waitFor` tries again.
      const heard = (name: string) => events.find(([event]) => event === `${name} created`)?.[1];
      expect(heard('affiliates/clicks')).toMatchObject({ affiliateId, ...click });
      expect(heard('referrals')).toMatchObject({ affiliateId, referralCode });
      // 25 % of $49.00, since the first referral has reached the tier.
      expect(heard('affiliates/comissions')).toMatchObject({ affiliateId, amount: 12.25, status: 'pending' });
    }, PATIENCE);
  // Who has confirmed no address of their own may be invented, and doesn't pay.
  const states = async () =>
    (await list(partner, 'referrals')).map(({ status }: AffiliateReferral) => status);
  expect((await states()).sort()).toEqual(['converted', 'pending', 'pending']);
  const users = server.backend.records('users');
  const change = (email: string, data: object) => users.patch(users.where({ email })[0]!._id, data);
  // Giving up `anon` isn't enough to convert this referral: it is the one still pending below,
  // until the account also gets another address and is verified.
  await change(phone, { anon: false });
  await change(invented.email, { isVerified: true });
  await vi.waitFor(
    async () => expect((await states()).sort()).toEqual(['converted', 'converted', 'pending']),
    PATIENCE,
  );
  await change(phone, { email: 'somebody@example.test', isVerified: true });
  await vi.waitFor(async () => expect(await states()).not.toContain('pending'), PATIENCE);
  expect(friend.events.filter(([event]) => /affiliates|referrals/.test(event))).toEqual([]);
  // Naming the partner's id in the query gives a stranger an empty list, not an error.
  for (const path of ['affiliates', 'referrals', 'affiliates/comissions'])
    expect(await list(friend, path, { affiliateId })).toEqual([]);
  for (const client of [partner, friend]) client.socket.close();
});

it('lets partners make coupons within their contract, and pays less on a payment that a coupon has lowered', async () => {
  const [{ _id: affiliateId }] = await list(demo, 'affiliates');
  const coupon = { affiliateId, couponCode: 'A&B', discountType: 'percentage', discountValue: 10 };
  const create = (data: object) => demo.call('create', 'affiliates/coupons', data, {});
  // Each case spoils one field of a coupon that would otherwise be accepted. The last one shows
  // that codes are compared without regard to case and outer spaces: `dana20 ` collides with a
  // coupon of the demo account.
  for (const [change, reason] of [
    [{ discountValue: 21 }, 'a discount of 20% at most'],
    [{ discountValue: null }, 'at least 1'],
    [{ maxUses: 1.5 }, 'a whole number'],
    [{ discountType: 'fixed' }, 'only coupons of the type percentage'],
    [{ affiliateId: '' }, 'need to be an affiliate'],
    [{ couponCode: 'dana20 ' }, 'taken already'],
  ] as const)
    await expect(create({ ...coupon, ...change })).rejects.toMatchObject({
      message: expect.stringContaining(reason),
    });
  const twice = [1, 2].map(() => create({ ...coupon, maxUses: 1 }));
  expect((await Promise.allSettled(twice)).map(({ status }) => status).sort()).toEqual([
    'fulfilled',
    'rejected',
  ]);

  // Anybody can invent addresses: those use nothing up.
  const email = 'slow@example.test';
  const slow = { name: 'Slow', email, password: 'Long-Enough-1', agreements: true, couponUsed: 'A&B' };
  const { _id: slowId } = await demo.call('create', 'users', slow, {});

  // The code has one use left, so the second one pays all; who has sent them earns on both.
  const friends = [];
  // Signed up one after the other, so that it is certain who gets the single use. The first pays
  // 4900 − 490 = 4410 cents, of which 30 % are 1323; the second pays 4900, which gives 1470.
  for (const [name, couponUsed] of [
    ['first', 'a&b'],
    ['second', 'A&B'],
  ] as const)
    friends.push(await signUp(name, { couponUsed }));
  await vi.waitFor(async () => {
    const [second, first] = await list(demo, 'affiliates/comissions', { affiliateId });
    // 30 % of $44.10 and of $49.00.
    expect([first.amount, second.amount]).toEqual([13.23, 14.7]);
  }, PATIENCE);
  await server.backend.records('users').patch(slowId, { isVerified: true }); // too late for the discount
  await vi.waitFor(async () => {
    const [last] = await list(demo, 'affiliates/comissions', { affiliateId });
    // The coupon was free when this account signed up, but a use counts from the conversion, and
    // by then `first` had taken it.
    expect(last).toMatchObject({ referredUserId: slowId, amount: 14.7 });
  }, PATIENCE);
  const [used] = await list(demo, 'affiliates/coupons', { affiliateId });
  expect(used).toMatchObject({ currentUses: 1, isActive: false });
  for (const client of friends) client.socket.close();
});

it('pays a partner nothing while staff has blocked the account', async () => {
  const partner = await signUp('cheat');
  const { _id, userId, referralCode } = await partner.call('create', 'affiliates', {}, {});
  const earned = (affiliateId: string) => list(staff, 'affiliates/comissions', { affiliateId });
  const [{ _id: honest }] = await list(demo, 'affiliates');
  const block = (blocked: boolean) => staff.call('patch', 'users', userId, { blocked }, {});
  await block(true);
  const friends = [await signUp('victim', { referralCodeUsed: referralCode })];
  const converted = { affiliateId: _id, status: 'converted' };
  const paying = async () => (await list(staff, 'referrals', converted)).length;
  // Blocking the partner doesn't stop the referral from converting; what it holds back is the
  // commission.
  await vi.waitFor(async () => expect(await paying()).toBe(1), PATIENCE);
  // Partners are paid one after the other: by now it would have been this one's turn.
  const guest = await signUp('guest', { referralCodeUsed: 'DANA' });
  const [{ _id: referredUserId }] = (await guest.call('find', 'users', {})).data;
  const paidFor = async () => (await earned(honest)).map((one: AffiliateCommission) => one.referredUserId);
  await vi.waitFor(async () => expect(await paidFor()).toContain(referredUserId), PATIENCE);
  expect(await earned(_id)).toEqual([]);
  // `join` has stored the status active; suspended is put in its place when the profile is
  // presented, so unblocking needs no repair of the record.
  expect(await staff.call('get', 'affiliates', _id, {})).toMatchObject({ status: 'suspended' });

  await block(false);
  friends.push(await signUp('other', { referralCodeUsed: referralCode }));
  // Two, because the payment of `victim` is made up for: `settle` looks for payments without a
  // commission, however long ago the referral converted.
  await vi.waitFor(async () => expect(await earned(_id)).toHaveLength(2), PATIENCE);
  for (const client of [partner, guest, ...friends]) client.socket.close();
});

it('begins no contract whose last day has passed', async () => {
  const create = (expiresAt: string) =>
    staff.call('create', 'affiliates/contracts', { ...TERMS, expiresAt }, {});
  const begin = ({ _id }: { _id: string }) =>
    staff.call('patch', 'affiliates/contracts', _id, { status: 'active' }, {});
  // Creating the draft succeeds even with a day long past; it is the step to active that checks
  // the end.
  await expect(begin(await create('2020-01-01'))).rejects.toMatchObject({ code: 400 });
  const { _id, status } = await begin(await create('2999-12-31'));
  expect(status).toBe('active');
  // Otherwise it would stay active for the partners who join in later tests.
  await staff.call('patch', 'affiliates/contracts', _id, { status: 'archived' }, {});
});

it('measures coupons by the terms on offer once those of the partner have ended', async () => {
  const couponDiscount = { type: 'fixed', value: 5 };
  const { _id } = await staff.call('create', 'affiliates/contracts', { ...TERMS, couponDiscount }, {});
  const change = (status: string) => staff.call('patch', 'affiliates/contracts', _id, { status }, {});
  await change('active');
  const partner = await signUp('late');
  const { _id: affiliateId } = await partner.call('create', 'affiliates', {}, {});
  const create = (couponCode: string, discountType: string) =>
    partner.call(
      'create',
      'affiliates/coupons',
      { affiliateId, couponCode, discountType, discountValue: 5 },
      {},
    );
  await expect(create('ONE', 'percentage')).rejects.toMatchObject({ code: 400 });
  // The refused attempt has stored nothing, so the code is still free. A value of 5 is within both
  // contracts' limits, which leaves the type as the sole reason for a refusal.
  await create('ONE', 'fixed');
  await change('archived');
  // With the partner's own contract archived, the newest active one decides, and that one allows
  // percentages: the answers for the two types are now swapped.
  await expect(create('TWO', 'fixed')).rejects.toMatchObject({ code: 400 });
  await create('TWO', 'percentage');
  partner.socket.close();
});

it('pays each approved commission once, to the cent', async () => {
  const commissions = await list(demo, 'affiliates/comissions');
  // One that was made today or yesterday is still on its way.
  const payouts = await list(demo, 'affiliates/payouts', { status: 'paid' });
  const paid = commissions.filter(({ status }: { status: string }) => status === 'paid');
  expect(sumOf(payouts)).toBe(sumOf(paid));
  // Comparing sorted lists of ids also finds a commission that is in two payouts, or one marked as
  // paid that is in none; equal sums alone could hide both.
  expect(payouts.flatMap((payout: { commissionIds: string[] }) => payout.commissionIds).sort()).toEqual(
    paid.map(({ _id }: { _id: string }) => _id).sort(),
  );
});

it('counts payments from the day of the first one, and pays out once the threshold is reached', () => {
  const contract = { ...FIRST_CONTRACT, _id: 'c', minimumPayoutThreshold: 25 } as AffiliateContract;
  const converted = { status: 'converted', convertedAt: '2026-01-31T12:00:00.000Z' } as const;
  const referral = {
    _id: 'r',
    affiliateId: 'a',
    userId: 'u',
    referredUserId: 'f',
    createdAt: '',
    ...converted,
  };
  let book: Book = { referrals: [referral], commissions: [], payouts: [] };
  // Settles at the given time and puts the result back into the book, as `settle` gives just what
  // is new or changed. The map keyed by id replaces a changed record in its old place and appends
  // new ones, so the days stay in order.
  const after = (time: string) => {
    const { commissions, payouts } = settle(book, contract, Date.parse(time));
    const merge = <T extends { _id: string }>(old: readonly T[], changed: readonly T[]) => [
      ...new Map([...old, ...changed].map((one) => [one._id, one])).values(),
    ];
    book = {
      referrals: book.referrals,
      commissions: merge(book.commissions, commissions),
      payouts: merge(book.payouts, payouts),
    };
    const days = book.commissions.map(({ createdAt, status }) => `${createdAt.slice(5, 10)} ${status}`);
    return [days, book.payouts.map(({ amount, status }) => `${amount} ${status}`)];
  };
  // January 31 plus one month is cut to February 28. The next payment is counted from the first
  // day again, not from the cut one, and so falls on March 31.
  expect(after('2026-03-01T00:00:00Z')).toEqual([['01-31 approved', '02-28 pending'], []]);
  // One call creates the commission of March 31, approves it and puts it into a payout. Each is
  // 9.80: two come to 19.60 and stay below the threshold of 25, three come to 29.40.
  expect(after('2026-04-15T00:00:00Z')).toEqual([
    ['01-31 approved', '02-28 approved', '03-31 approved'],
    ['29.4 processing'],
  ]);
  // Exactly two days after the payout was made, which is when a transfer counts as done.
  expect(after('2026-04-17T00:00:00Z')).toEqual([['01-31 paid', '02-28 paid', '03-31 paid'], ['29.4 paid']]);
});

// `terms` are the contract's rate, its type and the percentage of the lower tier; `earned` are
// amount, type and rate of the commission on $49.00. In the third case a fixed $1 loses to 10 %,
// which is $4.90; in the fourth a fixed $8 beats it.
it.each([
  { terms: [33, 'percentage', 10], earned: [16.17, 'percentage', 33] },
  { terms: [10, 'percentage', 25], earned: [12.25, 'percentage', 25] },
  { terms: [1, 'fixed', 10], earned: [4.9, 'percentage', 10] },
  { terms: [8, 'fixed', 10], earned: [8, 'fixed', 8] },
])(
  'pays the rate of the contract or that of the tier reached, whichever is more: $terms',
  ({ terms, earned }) => {
    const [defaultCommissionRate, commissionType, commissionRate] = terms;
    // Out of reach with a single referral: if 90 % were ever paid, the tier would have been chosen
    // without its minimum.
    const tiers = [
      { name: 'Gold', minReferrals: 2, commissionRate: 90 },
      { name: 'Bronze', minReferrals: 0, commissionRate },
    ];
    const contract = { ...FIRST_CONTRACT, defaultCommissionRate, commissionType, tiers } as AffiliateContract;
    const convertedAt = '2026-01-31T12:00:00.000Z';
    const referral = { _id: 'r', referredUserId: 'f', status: 'converted', convertedAt } as Referral;
    const book = { referrals: [referral], commissions: [], payouts: [] };
    // Settled at the very moment of conversion: the first payment is due then, and the referral
    // already counts towards the tiers.
    const [commission] = settle(book, contract, Date.parse(convertedAt)).commissions;
    expect([commission!.amount, commission!.commissionType, commission!.commissionRate]).toEqual(earned);
  },
);

it("takes the click of a visitor on a referral link, and knows the partner's links by them", async () => {
  const click = async (referralCode: string, landingPage = '/home') => {
    const response = await fetch(`${server.url}/affiliates/clicks`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ referralCode, landingPage, userAgent: 'Test' }),
    });
    return response.json();
  };
  expect(await click('dana-1')).toMatchObject({ cookieWindowDays: 30 });
  expect(await click('<script>')).toMatchObject({ code: 400 });

  const known = (await list(demo, 'affiliates/links')).length;
  for (const page of ['/strategies/new', '/strategies/new', '/features', '/sign-up', '/', '/<b>'])
    await click('DANA', page);
  const links = await list(demo, 'affiliates/links');
  // Just `/strategies/new` is added, and once despite two clicks. `/features` must have been known
  // before, and the other three don't count as deep pages.
  expect(links).toHaveLength(known + 1);
  expect(links[0]).toMatchObject({ targetPath: '/strategies/new', clickCount: 2 });

  // Anybody can invent pages; a real one is clicked again.
  const { userId, affiliateId } = links[0];
  // Fills the list up to exactly 100 links that nobody has clicked, so each new page from here on
  // has to push one out.
  const invented = Array.from({ length: 100 - links.length }, (_, page) => ({
    targetPath: `/invented/${page}`,
  }));
  for (const link of invented)
    await server.backend.records('affiliates/links').create({ userId, affiliateId, ...link });
  for (const page of ['/real', '/real', '/invented/last']) await click('DANA', page);
  const paths = (await list(demo, 'affiliates/links')).map((link: { targetPath: string }) => link.targetPath);
  expect(paths).toHaveLength(100);
  expect(paths).toEqual(expect.arrayContaining(['/real', '/strategies/new', '/invented/last']));
});

it('pays nobody for whoever takes over an address that a stranger has signed up with', async () => {
  const email = 'carl@example.com';
  const account = { name: 'Carl', email, agreements: true, password: 'Long-Enough-1' };
  const { _id } = await demo.call('create', 'users', { ...account, referralCodeUsed: 'DANA' }, {});
  const find = () => server.backend.records('referrals').where({ referredUserId: _id });
  await vi.waitFor(() => expect(find()).toMatchObject([{ status: 'pending' }]), PATIENCE);
  await demo.call('create', 'users/forgot-password', { email }, {});
  // The latest reset mail to this address, whose line in the log ends with the token.
  const token = server.log.findLast((line) => line.includes(`mail to ${email}: Reset`))!.match(/\w+$/)![0];
  await demo.call('create', 'users/reset-password', { ...account, token }, {});
  // The referral is removed, not converted: whoever resets the password by mail isn't the person
  // who came by the code.
  await vi.waitFor(() => expect(find()).toEqual([]), PATIENCE);
});
