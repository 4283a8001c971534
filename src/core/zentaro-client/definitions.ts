/*
 * Mounts the back-end services on a client app. Importing the module only makes constants: for
 * each service a path, a list of methods and a function that does the mounting. The work is done
 * when createClient passes those functions from the list at the end to app.configure, which calls
 * each with the app. By then the connection must be in the app's settings, since each function
 * takes its service from there.
 */
import type { Application } from '@feathersjs/feathers';
import type { Connection } from './client';

type Define = (app: Application) => void;

/**
 * Services share these arrays rather than copies, so a method added here is added to each service
 * that was defined with the array. It has no update, which replaces a whole record; patch changes
 * the given fields only.
 */
const five = ['find', 'get', 'create', 'patch', 'remove'];
const six = ['find', 'get', 'create', 'update', 'patch', 'remove'];
/**
 * Neither a search nor a change: a blob is fetched by id, created or removed.
 */
const blob = ['get', 'create', 'remove'];

/** A back-end service: its path, what it offers there, and how a client app gets to know it. */
function define<Path extends string>(path: Path, methods: string[]): [Path, string[], Define] {
  // The connection is looked up when the third item runs, not when define does: the constants
  // below are made on import, before there is an app. The void drops what app.use returns, as a
  // Define gives nothing back.
  return [
    path,
    methods,
    (app) => void app.use(path, (app.get('connection') as Connection).service(path), { methods }),
  ];
}

/**
 * Spreading makes a new array, so onboard stays out of the services that use five. Feathers gives
 * a client service a method beyond the standard ones only if this list names it.
 */
export const [userPath, userMethods, userClient] = define('users', [...five, 'onboard']);
export const [messagesPath, messagesMethods, messagesClient] = define('messages', five);
export const [customPath, customMethods, customClient] = define('custom', five);
export const [exchangesPath, exchangesMethods, exchangesClient] = define('exchanges', five);
export const [marketsPath, marketsMethods, marketsClient] = define('markets', five);
export const [configPath, configMethods, configClient] = define('config', five);
export const [marketplacesPath, marketplacesMethods, marketplacesClient] = define('marketplaces', five);
export const [exchangesTickerPath, exchangesTickerMethods, exchangesTickerClient] = define(
  'exchanges/ticker',
  five,
);
export const [exchangesBalancePath, exchangesBalanceMethods, exchangesBalanceClient] = define(
  'exchanges/balance',
  five,
);
/**
 * The path is exchanges/data although the constants say Download; the back end and app.service go
 * by the path.
 */
export const [exchangesDownloadPath, exchangesDownloadMethods, exchangesDownloadClient] = define(
  'exchanges/data',
  five,
);
export const [tradersPodsBlobPath, tradersPodsBlobMethods, tradersPodsBlobClient] = define(
  'traders/pods/blob',
  blob,
);
export const [
  exchangesDownloadWebhooksPath,
  exchangesDownloadWebhooksMethods,
  exchangesDownloadWebhooksClient,
] = define('exchanges/download/webhooks', five);
export const [tradersPath, tradersMethods, tradersClient] = define('traders', five);
export const [tradersPodsPath, tradersPodsMethods, tradersPodsClient] = define('traders/pods', five);
export const [strategiesPath, strategiesMethods, strategiesClient] = define('strategies', five);
export const [strategiesBlobPath, strategiesBlobMethods, strategiesBlobClient] = define(
  'strategies/blob',
  blob,
);
export const [strategiesTemplatesPath, strategiesTemplatesMethods, strategiesTemplatesClient] = define(
  'strategies/templates',
  six,
);
export const [strategiesIndicatorsPath, strategiesIndicatorsMethods, strategiesIndicatorsClient] = define(
  'strategies/indicators',
  six,
);
export const [tradersPodsApiPath, tradersPodsApiMethods, tradersPodsApiClient] = define(
  'traders/pods/api',
  five,
);
export const [tradersPodsWebhooksPath, tradersPodsWebhooksMethods, tradersPodsWebhooksClient] = define(
  'traders/pods/webhooks',
  five,
);
export const [tradersPodsEventsPath, tradersPodsEventsMethods, tradersPodsEventsClient] = define(
  'traders/pods/events',
  five,
);
export const [strategiesBacktestPath, strategiesBacktestMethods, strategiesBacktestClient] = define(
  'strategies/backtest',
  five,
);
export const [strategiesAiPath, strategiesAiMethods, strategiesAiClient] = define('strategies/ai', five);
export const [strategiesAiStreamPath, strategiesAiStreamMethods, strategiesAiStreamClient] = define(
  'strategies/ai/stream',
  five,
);
export const [versionPath, versionMethods, versionClient] = define('version', ['find']);
export const [strategiesHyperoptPath, strategiesHyperoptMethods, strategiesHyperoptClient] = define(
  'strategies/hyperopt',
  five,
);
/**
 * A nested path is a key of its own and takes nothing from its parent: strategies/indicators has
 * update, this one has not.
 */
export const [
  strategiesIndicatorsTalibPath,
  strategiesIndicatorsTalibMethods,
  strategiesIndicatorsTalibClient,
] = define('strategies/indicators/talib', five);

/**
 * A service defined above is mounted by createClient only if its function stands here too. The
 * order is free, as no function needs another's service.
 */
export const definitions: readonly Define[] = [
  userClient,
  messagesClient,
  customClient,
  exchangesClient,
  marketsClient,
  configClient,
  marketplacesClient,
  exchangesTickerClient,
  exchangesBalanceClient,
  exchangesDownloadClient,
  tradersPodsBlobClient,
  exchangesDownloadWebhooksClient,
  tradersClient,
  tradersPodsClient,
  strategiesClient,
  strategiesBlobClient,
  strategiesTemplatesClient,
  strategiesIndicatorsClient,
  tradersPodsApiClient,
  tradersPodsWebhooksClient,
  tradersPodsEventsClient,
  strategiesBacktestClient,
  strategiesAiClient,
  strategiesAiStreamClient,
  versionClient,
  strategiesHyperoptClient,
  strategiesIndicatorsTalibClient,
];
