/*
 * Turns compact lists of names into the timezone groups offered to the user, searches them, and
 * reads typed text as a zone. The groups are built once, when the module loads, and both functions
 * work on that one table. `findTimezones` matches any part of a name, for suggestions;
 * `timezoneFrom` wants the whole name, for saving. `zoneOf` has the first word there, so a zone
 * that isn't in the table can still be accepted.
 */
import { zoneOf } from '../../records/calendar';

/**
 * One heading with its choices. The area is a part of each `value`, but not of `name`:
 * "America/New_York" goes with "New York".
 */
export interface TimezoneGroup {
  group: string;
  /** `value` is saved and shown; `name` is what people may type instead. */
  zones: { value: string; name: string }[];
}

/**
 * The names of the IANA database by area, aliases included. Fixed here, so that the choice doesn't depend on
 * the device: newer zones are missing, and can still be typed.
 */
const AREAS: Record<string, string> = {
  America: `
    Adak Anchorage Anguilla Antigua Araguaina Argentina/Buenos_Aires Argentina/Catamarca
    Argentina/ComodRivadavia Argentina/Cordoba Argentina/Jujuy Argentina/La_Rioja Argentina/Mendoza
    Argentina/Rio_Gallegos Argentina/Salta Argentina/San_Juan Argentina/San_Luis Argentina/Tucuman
    Argentina/Ushuaia Aruba Asuncion Atikokan Atka Bahia Barbados Belem Belize Blanc-Sablon Boa_Vista Bogota
    Boise Buenos_Aires Cambridge_Bay Campo_Grande Cancun Caracas Catamarca Cayenne Cayman Chicago Chihuahua
    Coral_Harbour Cordoba Costa_Rica Cuiaba Curacao Danmarkshavn Dawson Dawson_Creek Denver Detroit Dominica
    Edmonton Eirunepe El_Salvador Ensenada Fort_Wayne Fortaleza Glace_Bay Godthab Goose_Bay Grand_Turk
    Grenada Guadeloupe Guatemala Guayaquil Guyana Halifax Havana Hermosillo Indiana/Indianapolis
    Indiana/Knox Indiana/Marengo Indiana/Petersburg Indiana/Tell_City Indiana/Vevay Indiana/Vincennes
    Indiana/Winamac Indianapolis Inuvik Iqaluit Jamaica Jujuy Juneau Kentucky/Louisville Kentucky/Monticello
    Knox_IN La_Paz Lima Los_Angeles Louisville Maceio Managua Manaus Marigot Martinique Matamoros Mazatlan
    Mendoza Menominee Merida Mexico_City Miquelon Moncton Monterrey Montevideo Montreal Montserrat Nassau
    New_York Nipigon Nome Noronha North_Dakota/Center North_Dakota/New_Salem Ojinaga Panama Pangnirtung
    Paramaribo Phoenix Port-au-Prince Port_of_Spain Porto_Acre Porto_Velho Puerto_Rico Rainy_River
    Rankin_Inlet Recife Regina Resolute Rio_Branco Rosario Santa_Isabel Santarem Santiago Santo_Domingo
    Sao_Paulo Scoresbysund Shiprock St_Barthelemy St_Johns St_Kitts St_Lucia St_Thomas St_Vincent
    Swift_Current Tegucigalpa Thule Thunder_Bay Tijuana Toronto Tortola Vancouver Virgin Whitehorse Winnipeg
    Yakutat Yellowknife`,
  Europe: `
    Amsterdam Andorra Athens Belfast Belgrade Berlin Bratislava Brussels Bucharest Budapest Chisinau
    Copenhagen Dublin Gibraltar Guernsey Helsinki Isle_of_Man Istanbul Jersey Kaliningrad Kiev Lisbon
    Ljubljana London Luxembourg Madrid Malta Mariehamn Minsk Monaco Moscow Nicosia Oslo Paris Podgorica
    Prague Riga Rome Samara San_Marino Sarajevo Simferopol Skopje Sofia Stockholm Tallinn Tirane Tiraspol
    Uzhgorod Vaduz Vatican Vienna Vilnius Volgograd Warsaw Zagreb Zaporozhye Zurich`,
  Asia: `
    Aden Almaty Amman Anadyr Aqtau Aqtobe Ashgabat Ashkhabad Baghdad Bahrain Baku Bangkok Beirut Bishkek
    Brunei Calcutta Choibalsan Chongqing Chungking Colombo Dacca Damascus Dhaka Dili Dubai Dushanbe Gaza
    Harbin Ho_Chi_Minh Hong_Kong Hovd Irkutsk Istanbul Jakarta Jayapura Jerusalem Kabul Kamchatka Karachi
    Kashgar Kathmandu Katmandu Kolkata Krasnoyarsk Kuala_Lumpur Kuching Kuwait Macao Macau Magadan Makassar
    Manila Muscat Nicosia Novokuznetsk Novosibirsk Omsk Oral Phnom_Penh Pontianak Pyongyang Qatar Qyzylorda
    Rangoon Riyadh Saigon Sakhalin Samarkand Seoul Shanghai Singapore Taipei Tashkent Tbilisi Tehran
    Tel_Aviv Thimbu Thimphu Tokyo Ujung_Pandang Ulaanbaatar Ulan_Bator Urumqi Vientiane Vladivostok Yakutsk
    Yekaterinburg Yerevan`,
  Africa: `
    Abidjan Accra Addis_Ababa Algiers Asmara Asmera Bamako Bangui Banjul Bissau Blantyre Brazzaville
    Bujumbura Cairo Casablanca Ceuta Conakry Dakar Dar_es_Salaam Djibouti Douala El_Aaiun Freetown Gaborone
    Harare Johannesburg Kampala Khartoum Kigali Kinshasa Lagos Libreville Lome Luanda Lubumbashi Lusaka
    Malabo Maputo Maseru Mbabane Mogadishu Monrovia Nairobi Ndjamena Niamey Nouakchott Ouagadougou
    Porto-Novo Sao_Tome Timbuktu Tripoli Tunis Windhoek`,
  Australia: `
    ACT Adelaide Brisbane Broken_Hill Canberra Currie Darwin Eucla Hobart LHI Lindeman Lord_Howe Melbourne
    NSW North Perth Queensland South Sydney Tasmania Victoria West Yancowinna`,
  Indian: `
    Antananarivo Chagos Christmas Cocos Comoro Kerguelen Mahe Maldives Mauritius Mayotte Reunion`,
  Atlantic: `
    Azores Bermuda Canary Cape_Verde Faeroe Faroe Jan_Mayen Madeira Reykjavik South_Georgia St_Helena
    Stanley`,
  Pacific: `
    Apia Auckland Chatham Easter Efate Enderbury Fakaofo Fiji Funafuti Galapagos Gambier Guadalcanal Guam
    Honolulu Johnston Kiritimati Kosrae Kwajalein Majuro Marquesas Midway Nauru Niue Norfolk Noumea
    Pago_Pago Palau Pitcairn Ponape Port_Moresby Rarotonga Saipan Samoa Tahiti Tarawa Tongatapu Truk Wake
    Wallis Yap`,
  Antarctica: `
    Casey Davis DumontDUrville Macquarie Mawson McMurdo Palmer Rothera South_Pole Syowa Vostok`,
  Arctic: `
    Longyearbyen`,
};

/**
 * Whole hours from -12 to 14: index 0 gives 0 - 12 = -12, and the last index, 26, gives 26 - 12 =
 * 14.
 */
const OFFSETS = Array.from({ length: 27 }, (_, index) => index - 12);

/**
 * The order here is the order of the suggestions, and it also decides which zone wins when two
 * share a name. Each area's text is trimmed first, as its leading line break would otherwise yield
 * an empty name. "Argentina/Buenos_Aires" under America becomes the value
 * "America/Argentina/Buenos_Aires" and the name "Argentina - Buenos Aires". Among the offsets a
 * negative number brings its own sign, so -5 gives "UTC-5", while 0 and 5 need the plus: "UTC+0",
 * "UTC+5".
 */
export const TIMEZONES: readonly TimezoneGroup[] = [
  ...Object.entries(AREAS).map(([group, names]) => ({
    group,
    zones: names
      .trim()
      .split(/\s+/)
      .map((name) => ({
        value: `${group}/${name}`,
        name: name.replaceAll('_', ' ').replaceAll('/', ' - '),
      })),
  })),
  { group: 'UTC', zones: [{ value: 'UTC', name: 'UTC' }] },
  {
    group: 'Manual Offsets',
    zones: OFFSETS.map((hours) => `UTC${hours < 0 ? '' : '+'}${hours}`).map((value) => ({
      value,
      name: value,
    })),
  },
];

/** The zones whose name contains the text, in their groups. */
export function findTimezones(text: string): readonly TimezoneGroup[] {
  // The shared table itself, not a copy, hence the readonly return type.
  if (!text) return TIMEZONES;
  const wanted = text.toLowerCase();
  // Looks in the value as well as the name, so an area finds its zones: "europe" lists that whole
  // group, and "arctic" brings up Antarctica too. "north dakota - c" is found through the name
  // alone. The filter makes new arrays and leaves the table as it was. Groups without a match are
  // dropped, so text that fits nowhere gives an empty list.
  return TIMEZONES.map(({ group, zones }) => ({
    group,
    zones: zones.filter((zone) =>
      [zone.value, zone.name].some((word) => word.toLowerCase().includes(wanted)),
    ),
  })).filter(({ zones }) => zones.length);
}

/** Whoever types the whole name of a suggestion means that one; what else can't be read as a zone stays as it is. */
export function timezoneFrom(text: string): string {
  // Spaces at the ends and the case don't count when comparing with the table.
  const wanted = text.trim().toLowerCase();
  // The whole text must be equal. With a partial match "Spain" would turn into
  // "America/Port_of_Spain".
  const isMeant = (word: string) => word.toLowerCase() === wanted;
  // The first match wins. Istanbul and Nicosia stand under both Europe and Asia, and as Europe
  // comes earlier in the table, its entry is the one found.
  const meant = TIMEZONES.flatMap(({ zones }) => zones).find(
    ({ value, name }) => isMeant(value) || isMeant(name),
  );
  // Text that `zoneOf` can read is kept exactly as typed, even when the table has a match. Next
  // comes the table's value, so "utc+2" is saved as "UTC+2". Text that neither knows is handed
  // back unchanged, and the caller has to check it if it needs a real zone.
  return zoneOf(text) ? text : (meant?.value ?? text);
}
