/*
 * Turns a text table into the list of countries, once, when the module is loaded. Each row yields
 * a fixed id from its position, the code, name and dialling code as written, and the offset of its
 * flag in one tall picture. That offset comes from flagOrder, which says in what order the flags
 * stand in the picture, so rows, order and picture have to change together. As readRows runs
 * during loading, the constants it uses must be declared above CountriesList.
 */
import type { Country } from '../../records/user';

/** Territories whose flag in the picture is that of the state they belong to. */
const SAME_FLAG: Record<string, string> = {
  bl: 'fr',
  gf: 'fr',
  gp: 'fr',
  mf: 'fr',
  mq: 'fr',
  pm: 'fr',
  re: 'fr',
};

/** ISO code, name and dialling code, by name; the Eurozone stands for its currency. */
const ROWS = `
af Afghanistan +93
al Albania +355
dz Algeria +213
as American Samoa +1
ad Andorra +376
ao Angola +244
ai Anguilla +1
ag Antigua & Barbuda +1
ar Argentina +54
am Armenia +374
aw Aruba +297
ac Ascension Island +247
au Australia +61
at Austria +43
az Azerbaijan +994
bs Bahamas +1
bh Bahrain +973
bd Bangladesh +880
bb Barbados +1
by Belarus +375
be Belgium +32
bz Belize +501
bj Benin +229
bm Bermuda +1
bt Bhutan +975
bo Bolivia +591
ba Bosnia & Herzegovina +387
bw Botswana +267
br Brazil +55
io British Indian Ocean Territory +246
vg British Virgin Islands +1
bn Brunei +673
bg Bulgaria +359
bf Burkina Faso +226
bi Burundi +257
kh Cambodia +855
cm Cameroon +237
ca Canada +1
cv Cape Verde +238
bq Caribbean Netherlands +599
ky Cayman Islands +1
cf Central African Republic +236
td Chad +235
cl Chile +56
cn China +86
co Colombia +57
km Comoros +269
cg Congo - Brazzaville +242
cd Congo - Kinshasa +243
ck Cook Islands +682
cr Costa Rica +506
ci Côte d’Ivoire +225
hr Croatia +385
cu Cuba +53
cw Curaçao +599
cy Cyprus +357
cz Czechia +420
dk Denmark +45
dj Djibouti +253
dm Dominica +1
do Dominican Republic +1
ec Ecuador +593
eu Eurozone +
eg Egypt +20
sv El Salvador +503
gq Equatorial Guinea +240
er Eritrea +291
ee Estonia +372
sz Eswatini +268
et Ethiopia +251
fk Falkland Islands (Islas Malvinas) +500
fo Faroe Islands +298
fj Fiji +679
fi Finland +358
fr France +33
gf French Guiana +594
pf French Polynesia +689
ga Gabon +241
gm Gambia +220
ge Georgia +995
de Germany +49
gh Ghana +233
gi Gibraltar +350
gr Greece +30
gl Greenland +299
gd Grenada +1
gp Guadeloupe +590
gu Guam +1
gt Guatemala +502
gn Guinea +224
gw Guinea-Bissau +245
gy Guyana +592
ht Haiti +509
hn Honduras +504
hk Hong Kong +852
hu Hungary +36
is Iceland +354
in India +91
id Indonesia +62
ir Iran +98
iq Iraq +964
ie Ireland +353
il Israel +972
it Italy +39
jm Jamaica +1
jp Japan +81
jo Jordan +962
kz Kazakhstan +7
ke Kenya +254
ki Kiribati +686
xk Kosovo +383
kw Kuwait +965
kg Kyrgyzstan +996
la Laos +856
lv Latvia +371
lb Lebanon +961
ls Lesotho +266
lr Liberia +231
ly Libya +218
li Liechtenstein +423
lt Lithuania +370
lu Luxembourg +352
mo Macao +853
mg Madagascar +261
mw Malawi +265
my Malaysia +60
mv Maldives +960
ml Mali +223
mt Malta +356
mh Marshall Islands +692
mq Martinique +596
mr Mauritania +222
mu Mauritius +230
mx Mexico +52
fm Micronesia +691
md Moldova +373
mc Monaco +377
mn Mongolia +976
me Montenegro +382
ms Montserrat +1
ma Morocco +212
mz Mozambique +258
mm Myanmar (Burma) +95
na Namibia +264
nr Nauru +674
np Nepal +977
nl Netherlands +31
nc New Caledonia +687
nz New Zealand +64
ni Nicaragua +505
ne Niger +227
ng Nigeria +234
nu Niue +683
nf Norfolk Island +672
kp North Korea +850
mk North Macedonia +389
mp Northern Mariana Islands +1
no Norway +47
om Oman +968
pk Pakistan +92
pw Palau +680
ps Palestine +970
pa Panama +507
pg Papua New Guinea +675
py Paraguay +595
pe Peru +51
ph Philippines +63
pl Poland +48
pt Portugal +351
pr Puerto Rico +1
qa Qatar +974
re Réunion +262
ro Romania +40
ru Russia +7
rw Rwanda +250
ws Samoa +685
sm San Marino +378
st São Tomé & Príncipe +239
sa Saudi Arabia +966
sn Senegal +221
rs Serbia +381
sc Seychelles +248
sl Sierra Leone +232
sg Singapore +65
sx Sint Maarten +1
sk Slovakia +421
si Slovenia +386
sb Solomon Islands +677
so Somalia +252
za South Africa +27
kr South Korea +82
ss South Sudan +211
es Spain +34
lk Sri Lanka +94
bl St. Barthélemy +590
sh St. Helena +290
kn St. Kitts & Nevis +1
lc St. Lucia +1
mf St. Martin +590
pm St. Pierre & Miquelon +508
vc St. Vincent & Grenadines +1
sd Sudan +249
sr Suriname +597
se Sweden +46
ch Switzerland +41
sy Syria +963
tw Taiwan +886
tj Tajikistan +992
tz Tanzania +255
th Thailand +66
tl Timor-Leste +670
tg Togo +228
tk Tokelau +690
to Tonga +676
tt Trinidad & Tobago +1
tn Tunisia +216
tr Turkey +90
tm Turkmenistan +993
tc Turks & Caicos Islands +1
tv Tuvalu +688
vi U.S. Virgin Islands +1
ug Uganda +256
ua Ukraine +380
ae United Arab Emirates +971
gb United Kingdom +44
us United States +1
uy Uruguay +598
uz Uzbekistan +998
vu Vanuatu +678
va Vatican City +39
ve Venezuela +58
vn Vietnam +84
wf Wallis & Futuna +681
ye Yemen +967
zm Zambia +260
zw Zimbabwe +263
`;

/**
 * Distance in pixels from the top of one flag to the top of the next. It has to match the picture,
 * or the offsets drift further with each band.
 */
const HEIGHT = 17;

/** The country table, with each flag's place in `assets/images/flags/flags.png`. */
export const CountriesList: readonly Country[] = readRows();

/** Whose flag stands in each band of the picture, from the top; the two that came last are at its end. */
export function flagOrder(codes: string[]): string[] {
  // Keeps the order of the codes given, so a country added in the middle of the table moves the
  // bands of those after it. Territories that borrow a flag get no band. Given af, gf, fr, xk, al
  // and eu, the result is af, fr, al, xk, eu.
  const own = codes.filter((iso) => !(iso in SAME_FLAG) && iso !== 'xk' && iso !== 'eu');
  return [...own, 'xk', 'eu'];
}

/**
 * Ids count from 1 by row: Afghanistan ends in 000000000001, Albania in 000000000002. A row
 * inserted in between therefore changes the id of every later country, which matters wherever an
 * id has been stored.
 */
function readRows(): Country[] {
  // trim removes the line breaks at both ends, which would otherwise give empty rows. The pattern
  // takes two characters, a name that may contain spaces, and a plus with any number of digits, so
  // the Eurozone passes with a bare "+". A row that does not fit gives null, and taking it apart
  // in the next step throws while the module loads.
  const rows = ROWS.trim()
    .split('\n')
    .map((row) => /^(..) (.+) (\+\d*)$/.exec(row)!);
  // Worked out once for the whole table, before any row is built. Afghanistan is band 0 and gets
  // -1px, Albania is band 1 and gets -(17 * 1 + 1) = -18px, Algeria -35px. French Guiana looks up
  // fr instead of gf and so shares the offset of France, whose own row must stay in the table for
  // that.
  const flags = flagOrder(rows.map(([, iso]) => iso));
  return rows.map(([, iso, name, code], index) => ({
    _id: `c0de0000-0000-4000-8000-${String(index + 1).padStart(12, '0')}`,
    iso,
    name,
    code,
    flagImagePos: `-1px -${HEIGHT * flags.indexOf(SAME_FLAG[iso] ?? iso) + 1}px`,
  }));
}
