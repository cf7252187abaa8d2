/**
 * Lists for white (B30_WS), gray (B30_GS) and navy cabinets (B30_NS), in the format of `PASTED_LISTS`. "# quote:" names
 * the items that are already on the customer's quote.
 */
export const COLOURED_LISTS = `
# contractor, colors before their places
# quote: B30_WS
gray for bases, white for walls → -
B30 2 → 2 B30_GS
W3030 2 → 2 W3030_WS

# a cart, with each color below its item
# quote: none
B30 2 → 2 B30_GS
- gray → -
SB36 1 → 1 SB36_WS
- white → -

# homeowner, one color behind two cabinets
# quote: B30_WS
2 B30 and 1 SB36 in gray → ?

# contractor, whose quote is navy
# quote: B30_NS W3030_NS
2 B30, white → 2 B30_WS
1 SB36, white → 1 SB36_WS
2 W3036 → ?

# homeowner, who changes the color of some
# quote: B30_WS
2 B30 → ?
2 B24 → ?
the 24s navy → ?

# contractor, whose heading names a cabinet
# quote: none
Kitchen in gray → -
B30 1 → 1 B30_GS
Vanity in white → ?
V3021 1 → 1 V3021_WS

# builder, with a customer who is called White
# quote: B30_GS
Customer: White → -
Counters are white → -
2 B30 → 2 B30_GS

# homeowner, asking for a price
# quote: none
Can I get a price on the following in white: → -
2 B30 → 2 B30_WS

# flipper, in a color that isn't sold
# quote: B30_WS
Light gray → -
2 B30 → ?
1 B24 antique white → ?

# contractor, e-mail
# quote: none
Subject: white cabinets for the Hudson job → -
3 b30 → 3 B30_WS
1 sb36 under the window → 1 SB36_WS
2 w3036 → 2 W3036_WS
gray floor tile goes in friday → -

# homeowner, e-mail
# quote: none
Hi, this is for our kitchen on Gray Street → -
2 B24 → 2 B24_NS
1 LS36 for the corner → 1 LS36_NS
W2430 x 2 → 2 W2430_NS
We'd like everything in navy. → -

# designer
# quote: none
Perimeter (white) → -
B18 left of range → 1 B18_WS
B33 right of range → 1 B33_WS
(4) W1836 → 4 W1836_WS
Island - navy → -
(2) DB30 → 2 DB30_NS
(2) BEP, one each end → 2 BEP_NS

# flipper, text
# quote: none
uppers white lowers gray → -
2 w3030 → 2 W3030_WS
1 w1530 → 1 W1530_WS
3 b24 → 3 B24_GS
sb33 → 1 SB33_GS
4 tk8 → 4 TK8_GS

# property manager
# quote: none
Unit 4B, White Oak Apartments → -
1 SB30 → ?
2 B15 → ?
2 W1530 → ?

# installer, on site
# quote: W3036_GS W1836_GS B30_GS SB36_GS
two more for this job → -
1 b12 by the white fridge → 1 B12_GS
1 w1236 above it → 1 W1236_GS
thx → -

# homeowner
# quote: W3030_WS W3630_WS B30_WS B24_WS
Could you add these to my quote? → -
1 B18 → 1 B18_WS
1 DB24, this one in navy please → 1 DB24_NS
2 W1830 → 2 W1830_WS

# contractor
# quote: W3036_WS W2436_WS B30_NS SB36_NS
add to the Miller quote → -
1 w1536 → 1 W1536_WS
1 b15 → 1 B15_NS
3 tk8 → 3 TK8_NS
2 cm4 → 2 CM4_WS

# designer, e-mail
# quote: W3042_GS W1842_GS B36_WS DB30_WS
Additions after today's site visit: → -
1 W2442 over the navy range → 1 W2442_GS
1 B21 → 1 B21_WS
2 BF3 → 2 BF3_WS
1 WF3 42 → 1 WF3 42_GS

# couple, first kitchen
# quote: none
color: gray → -
B30 - 2 → 2 B30_GS
SB36 - 1 (white farmhouse look sink) → 1 SB36_GS
W3030 - 2 → 2 W3030_GS
W3015 - 1 for above the hood → 1 W3015_GS

# handyman, text
# quote: none
need 2 b24 → 2 B24_GS
1 b12 → 1 B12_GS
1 w2430 → 1 W2430_GS
all in gray please → -

# landlord
# quote: none
for the rental on 5th → -
1 b36 → ?
1 w3630 → ?
walls are white and the floor is gray vinyl → -

# contractor
# quote: none
everything gray except the island, thats navy → -
3 b30 → 3 B30_GS
1 sb36 → 1 SB36_GS
4 w3036 → 4 W3036_GS
2 db24 for the island → 2 DB24_NS

# homeowner, by text
# quote: none
4 b18, 2 white and 2 navy → 2 B18_WS, 2 B18_NS
1 sb36 in white → 1 SB36_WS
2 w1830 in white → 2 W1830_WS
the navy ones are for the bar → -

# kitchen fitter
# quote: none
all white → -
2 b27 → 2 B27_WS
2 w2736 → 2 W2736_WS
1 w3036 in black → ?
1 shoe → 1 SHOE_WS

# homeowner, changed her mind
# quote: none
2 B30 white → 2 B30_GS
1 B24 white → 1 B24_GS
2 W3036 white → 2 W3036_GS
Sorry, forget the white, we are going with gray for all of it! → -

# young couple
# quote: none
Either white or gray, we will decide this weekend → -
1 SB33 → ?
2 B21 → ?
2 W2130 → ?

# remodeler
# quote: none
customer is Mr. White, he wants navy → -
1 ls33 → 1 LS33_NS
2 b30 → 2 B30_NS
1 db18 → 1 DB18_NS
2 bep → 2 BEP_NS

# builder, two rooms
# quote: none
Laundry, white: → -
2 W3030 → 2 W3030_WS
1 SB30 → 1 SB30_WS
Powder room, gray: → -
1 V2421 → 1 V2421_GS
1 VSD1221 → 1 VSD1221_GS

# installer, short
# quote: none
white: 2 b30, 1 b24 → 2 B30_WS, 1 B24_WS
white: 3 w3030 → 3 W3030_WS
navy: 2 b36 → 2 B36_NS
deliver to the Navy Yard, gate 2 → -

# designer
# quote: none
UPPERS IN WHITE → -
2 W3042 → 2 W3042_WS
1 WDC244212 → 1 WDC244212_WS
LOWERS IN NAVY → -
1 LS36 → 1 LS36_NS
2 B30 → 2 B30_NS
1 B18GC → 1 B18GC_NS

# contractor, from the truck
# quote: none
navy b30 x2 → 2 B30_NS
navy sb36 → 1 SB36_NS
white w3036 x2 → 2 W3036_WS
white w1836 → 1 W1836_WS
i pick up myself, white van → -

# homeowner from Canada
# quote: none
Hello, we saw your grey cabinets in the store and want those. → -
1 B33 → 1 B33_GS
1 DB15 → 1 DB15_GS
1 W3330 → 1 W3330_GS
1 W1530 → 1 W1530_GS

# retired man, e-mail
# quote: none
I was in the Navy for 22 years so I measure twice. → -
2 B24 → ?
1 SB36 → ?
2 W2436 → ?

# house flipper
# quote: none
garage: 1 w3030 in white, just that one → 1 W3030_WS
kitchen color still open → -
2 b30 → ?
2 w3036 → ?

# homeowner
# quote: none
The walls will be painted gray, the cabinets are white. → -
1 B30 → 1 B30_WS
1 B15 → 1 B15_WS
1 SB36 → 1 SB36_WS
2 W3030 → 2 W3030_WS

# remodeler, with his own short forms
# quote: none
W = white, N = navy → -
b24 N → 1 B24_NS
sb36 N → 1 SB36_NS
2 w2436 W → 2 W2436_WS
w3036 W → 1 W3036_WS

# office manager of a contractor
# quote: none
Order for break room → -
1 SB36 → ?
2 B18 → ?
3 W1830 → ?
Karen Gray, Gray & Sons Remodeling → -

# contractor
# quote: none
all white: 2 b30, 1 sb36 and 2 w3036 → 2 B30_WS, 1 SB36_WS, 2 W3036_WS
also 1 b12 in white → 1 B12_WS
the old navy cabinets go to the dump → -

# mom of three
# quote: none
Kitchen cabinets gray, the vanity upstairs white → -
1 B36 → 1 B36_GS
1 W3636 → 1 W3636_GS
1 V3021 for upstairs → 1 V3021_WS
1 LS36 → 1 LS36_GS

# installer
# quote: none
2 b21 → 2 B21_WS
1 b9 → 1 B09_WS
2 w2130 → 2 W2130_WS
1 w0930 → 1 W0930_WS
color white, counter is gray quartz → -

# duplex owner
# quote: none
Left side gets gray → -
1 sb33 → 1 SB33_GS
2 w3030 → 2 W3030_GS
Right side gets navy → -
1 sb33 → 1 SB33_NS
2 w3030 → 2 W3030_NS

# homeowner, text
# quote: none
hi! do you still have the dark blue one, navy? we want that → -
b30 → 1 B30_NS
2 db15 → 2 DB15_NS
w3036 → 1 W3036_NS

# contractor, neat
# quote: none
Job: 18 Whitefield Rd → -
Finish: Navy → -
B27 (1) → 1 B27_NS
B30 (2) → 2 B30_NS
W3042 (2) → 2 W3042_NS
CM4 (3) → 3 CM4_NS

# daughter writing for her parents
# quote: none
They want white on top and gray on the bottom. → -
2 W3036 → 2 W3036_WS
1 B30 → 1 B30_GS
1 DB30 → 1 DB30_GS
2 LRM8 → 2 LRM8_WS
The stove is navy, it stays. → -

# property manager
# quote: none
Unit 7 white, unit 9 gray → -
unit 7: 2 b24 → 2 B24_WS
unit 7: 1 w2430 → 1 W2430_WS
unit 9: 1 sb36 → 1 SB36_GS
unit 9: 2 w1830 → 2 W1830_GS

# homeowner
# quote: none
2 B30 → 2 B30_WS
1 DB18 in navy, that's the coffee corner → 1 DB18_NS
1 SB36 → 1 SB36_WS
2 W3030 → 2 W3030_WS
All white other than the coffee corner. → -

# carpenter
# quote: none
for the navy blue house on Elm → -
1 b33 → 1 B33_WS
1 w3336 → 1 W3336_WS
2 tk8 → 2 TK8_WS
cabinets in white → -

# bathroom remodeler
# quote: none
gray vanities for both baths → -
1 V3621 main bath → 1 V3621_GS
1 V2418 kids bath, white toilet next to it → 1 V2418_GS
1 VSD1821 main bath → 1 VSD1821_GS

# homeowner
# quote: W3036_NS W2436_NS B30_NS B24_NS
These are for the laundry room and should be white: → -
1 SB30 → 1 SB30_WS
2 W3030 → 2 W3030_WS
1 B15 → 1 B15_WS

# contractor
# quote: W3030_GS W1830_GS B36_GS SB36_GS
forgot the trim → -
3 cm2 → 3 CM2_GS
4 tk8 → 4 TK8_GS
2 lrm8 → 2 LRM8_GS
1 bep on the side by the white door → 1 BEP_GS

# homeowner, unsure
# quote: W3036_WS W1536_WS B30_WS SB33_WS
One more B24 → 1 B24_WS
And a DB36, white or navy, what do you think? → ?
1 W2436 → 1 W2436_WS
Thank you, Ellen → -

# installer
# quote: B30_NS B18_NS W3042_NS
same color as the rest → -
b12 → 1 B12_NS
w1242 → 1 W1242_NS
wf3 42 → 1 WF3 42_NS
bf3 x2 → 2 BF3_NS

# remodeler, e-mail
# quote: W3030_WS B30_WS LS36_WS
Mrs. Gray called, she needs a bit more → -
1 b21 → 1 B21_WS
2 w2130 → 2 W2130_WS
1 w3018 over the fridge → 1 W3018_WS

# homeowner, text
# quote: W3630_GS W3030_GS B36_GS B30_GS
hi its dana again → -
1 b27 → 1 B27_GS
1 w2730 → 1 W2730_GS
my white dishwasher stays → -
1 w1230 in white for the hallway → 1 W1230_WS

# flipper
# quote: W3036_WS SB36_WS B24_WS
new house, this one is all gray → -
2 b30 → 2 B30_GS
1 sb36 → 1 SB36_GS
3 w3036 → 3 W3036_GS

# designer
# quote: W3042_WS W2442_WS B30_WS DB24_WS
Client added an island, in navy: → -
2 DB36 → 2 DB36_NS
1 MDB30 → 1 MDB30_NS
2 BEP → 2 BEP_NS
Stools are white leather. → -

# handyman
# quote: W2430_NS B24_NS SB30_NS
1 more b24 → 1 B24_NS
1 more w2430 → 1 W2430_NS
backsplash is white subway tile btw → -

# builder
# quote: W3036_GS W3636_GS B30_GS LS33_GS
add 2 b18 → 2 B18_GS
add 1 w1836 → 1 W1836_GS
add 1 b18 in green if you have it → ?
drop off at 40 Navy Circle → -

# homeowner
# quote: W3030_WS W2430_WS B30_WS SB36_WS
We took the white, and we're happy with it. → -
1 B09 → 1 B09_WS
1 W0930 → 1 W0930_WS
1 SHOE → 1 SHOE_WS

# landlord, text
# quote: B30_GS W3030_GS
tenant painted the kitchen navy, whatever → -
1 b15 → 1 B15_GS
1 w1530 → 1 W1530_GS
1 sb36 → 1 SB36_GS

# contractor
# quote: W3036_NS W1836_NS B36_NS SB36_NS
2 b30 → 2 B30_GS
1 b24 → 1 B24_GS
2 w3036 → 2 W3036_GS
these are for the apartment downstairs, all gray there → -

# older lady, e-mail
# quote: W3030_WS B30_WS B18_WS
Dear Tom, my white cat says hello. → -
1 B24 please → 1 B24_WS
1 W2430 please → 1 W2430_WS
The old gray pantry I will keep. → -

# cabinet installer
# quote: W3642_WS W1842_WS B36_GS B18_GS
short 2 toe kick → 2 TK8_GS
short 1 cm4 → 1 CM4_WS
1 bf6 → 1 BF6_GS
1 wep1242 → 1 WEP1242_WS
gray primer on the walls is dry → -

# homeowner
# quote: W3036_GS W2436_GS B30_NS B24_NS
Two things to add: → -
1 W1236 → 1 W1236_GS
1 B12 → 1 B12_NS
The sink is white, if that matters. → -

# designer, revision
# quote: W3030_WS W3630_WS B30_NS LS36_NS
Revision 2 → -
+1 W1830 → 1 W1830_WS
+1 DB18 → 1 DB18_NS
+1 W1230 in navy → 1 W1230_NS
+1 B12 → 1 B12_NS

# contractor, text
# quote: W3036_WS W2436_WS B30_WS SB36_WS DB36_NS DB24_NS
2 w1836 → 2 W1836_WS
1 b21 → ?
1 db30 in navy → 1 DB30_NS
1 cm4 → 1 CM4_WS

# remodeler
# quote: W3042_GS W1542_GS B30_WS SB36_WS
for the Whitman kitchen → -
1 b15 → 1 B15_WS
1 w3042 → 1 W3042_GS
2 shoe → 2 SHOE_WS
2 tlr8 → 2 TLR8_GS

# homeowner, text
# quote: W3030_NS W2430_NS B30_WS B24_WS
can u add a b18 → 1 B18_WS
and w1830 → 1 W1830_NS
gray grout is fine with us → -

# builder
# quote: W3036_WS W3636_WS B36_GS B30_GS
Bar in the basement, everything navy → -
1 SB30 → 1 SB30_NS
2 B24 → 2 B24_NS
1 WRC3018 → 1 WRC3018_NS
1 GH30 → 1 GH30_NS

# homeowner
# quote: W3036_WS W1836_WS B30_NS SB33_NS
We need one more upper, a W2136 → 1 W2136_WS
One more base, a B21 → 1 B21_NS
And an OVD3390 → ?
The oven itself is white, from White's Appliance → -

# property manager
# quote: W3030_GS W1530_GS B30_WS SB36_WS
Unit 12 gets the same colors → -
2 W3030 → 2 W3030_GS
1 SB36 → 1 SB36_WS
2 B30 → 2 B30_WS
3 TK8 → 3 TK8_WS

# contractor
# quote: W3642_WS W3042_WS B36_NS DB30_NS
she wants the new lowers in gray now → -
1 b24 → 1 B24_GS
1 db15 → 1 DB15_GS
1 w2442 → 1 W2442_WS
1 w1542 → 1 W1542_WS

# installer, from the job
# quote: W3036_GS W3018_GS B33_NS SB36_NS
b9 x1 for the gap by the stove → 1 B09_NS
w0936 x1 → 1 W0936_GS
wf3 36 x2 → 2 WF3 36_GS
park behind the white truck → -

# homeowner, e-mail
# quote: W3030_WS W3630_WS B36_GS B18_GS
Here is what my husband forgot: → -
1 DB24 → 1 DB24_GS
1 W2430 → 1 W2430_WS
1 B12 in white, it stands by itself in the hall → 1 B12_WS
1 B15 → 1 B15_GS

# designer
# quote: W2442_NS W3042_NS B30_GS LS36_GS
White quartz is confirmed. → -
1 WDC244212 → 1 WDC244212_NS
1 B27 → 1 B27_GS
1 BEP → 1 BEP_GS

# flipper
# quote: W3036_WS W2736_WS B27_NS B30_NS
2 b30 → 2 B30_NS
2 w3036 → 2 W3036_WS
1 sbm2 → 1 SBM2_NS
paying with my navy federal card → -

# homeowner, text
# quote: W3030_GS W2130_GS B21_WS B30_WS
1 b36 gray → 1 B36_GS
1 w3630 white → 1 W3630_WS
yes i know thats the other way round, its for my mom → -

# contractor
# quote: W3036_WS W1836_WS B30_GS SB36_GS
last few → -
1 b09pout for spices → 1 B09POUT_GS
1 b12pout → 1 B12POUT_GS
1 w3012 → 1 W3012_WS
2 cm2 → 2 CM2_WS

# kitchen fitter
# quote: W3630_NS W3030_NS B36_WS B30_WS
1 ls33 → 1 LS33_WS
1 wdc243012 → 1 WDC243012_NS
2 b15 → 2 B15_WS
gray outlet covers are on me → -

# contractor, texting from the truck
# quote: none
white kitchen for the Gray St job → -
2 b30 → 2 B30_WS
1 sb36 → 1 SB36_WS
w3036 x2 → 2 W3036_WS

# homeowner, first e-mail
# quote: none
Hi, this is Linda Gray, we met on Saturday → -
I need 2 B24 → ?
and 1 W2430 → ?
Thank you, Linda Gray → -

# kitchen designer
# quote: none
Perimeter (white) → -
1 SB36 → 1 SB36_WS
2 W3042 → 2 W3042_WS
Island - navy → -
2 DB30 → 2 DB30_NS
1 B18GC → 1 B18GC_NS

# property manager
# quote: B30_GS W3030_GS SB36_GS
Unit 4B, the walls were just painted white → -
1 B15 → 1 B15_GS
1 W1530 → 1 W1530_GS
3 TK8 → 3 TK8_GS

# flipper
# quote: none
uppers white, lowers navy → -
3 W3030 → 3 W3030_WS
2 B36 → 2 B36_NS
1 SB33 → 1 SB33_NS
4 TK8 → 4 TK8_NS
2 CM4 → 2 CM4_WS

# installer on site
# quote: W3030_WS W1830_WS B30_NS SB36_NS
we came up short on Friday → -
1 W1230 → 1 W1230_WS
1 B12 → 1 B12_NS
2 CM4 → 2 CM4_WS
1 BF3 → 1 BF3_NS

# homeowner, typing at the kitchen table
# quote: none
2 B18 → 2 B18_GS
1 B30, the white microwave sits on top of it → 1 B30_GS
2 W1836 → 2 W1836_GS
all in gray please → -

# returning customer
# quote: B30_WS W3030_WS SB36_WS
now for the laundry room → -
1 B24 → 1 B24_GS
2 W2430 → 2 W2430_GS
the laundry room is in gray, not white like the kitchen → -

# homeowner adding a coffee bar
# quote: W3036_WS B24_WS LS36_WS
1 B30 in navy for the coffee bar → 1 B30_NS
1 W1836 → 1 W1836_WS
1 B18 → 1 B18_WS

# small builder
# quote: none
From: White River Builders → -
Lot 12, all cabinets navy → -
1 LS36 → 1 LS36_NS
2 B21 → 2 B21_NS
1 SB36, white sink → 1 SB36_NS
2 W2136 → 2 W2136_NS

# landlord
# quote: none
1 SB30 for a white sink → ?
1 B30, goes on the gray floor → ?
2 W3030 → ?

# designer, second round
# quote: W3042_GS W2442_GS B24_WS DB18_WS
Mrs. White would like a few more → -
1 W3042 → 1 W3042_GS
1 DB18 → 1 DB18_WS
2 LRM8 → 2 LRM8_GS
2 SHOE → 2 SHOE_WS

# contractor
# quote: B36_WS W3630_WS
1 B33 for the window wall → 1 B33_WS
and for the island, in navy: → -
2 DB24 → 2 DB24_NS
1 B36 → 1 B36_NS
2 BEP → 2 BEP_NS

# homeowner, not sure of everything yet
# quote: none
lowers in gray, uppers I'll tell you next week → -
2 B27 → 2 B27_GS
1 SB36 → 1 SB36_GS
2 W2736 → ?

# homeowner with two bathrooms
# quote: none
Upstairs bath, white → -
1 V3021 → 1 V3021_WS
1 VSD1221 → 1 VSD1221_WS
Downstairs bath, gray → -
1 V2421 → 1 V2421_GS

# handyman
# quote: none
2 W3030, one white and one gray → 1 W3030_WS, 1 W3030_GS
3 B30 (2 white, 1 navy) → 2 B30_WS, 1 B30_NS
1 B24 navy → 1 B24_NS

# investor with several houses
# quote: W3030_GS B30_GS SB36_GS
Subject: Navy Street duplex → -
2 B18 → 2 B18_GS
1 W3630 → 1 W3630_GS
1 W3018 over the white fridge → 1 W3018_GS

# homeowner
# quote: none
everything white except the island, which is navy → -
2 B24 → 2 B24_WS
3 W2442 → 3 W2442_WS
Island: → -
2 B36 → 2 B36_NS

# designer's assistant
# quote: none
WHITE → -
W3036 - 2 → 2 W3036_WS
W1536 - 1 → 1 W1536_WS
GRAY → -
B30 - 2 → 2 B30_GS
DB15 - 1 → 1 DB15_GS

# installer
# quote: W2436_WS WDC243612_WS B24_GS LS36_GS
Tom White is picking these up → -
1 W1236 → 1 W1236_WS
1 B09 → 1 B09_GS
3 TK8 → 3 TK8_GS

# homeowner replacing one run
# quote: none
our other cabinets are gray, these need to match → -
1 B30 → 1 B30_GS
1 B15 → 1 B15_GS
1 W3030 → 1 W3030_GS

# homeowner, text message
# quote: none
the old white cabinets are going in the dumpster → -
2 B30 → ?
1 SB36 → ?
2 W3036 → ?

# contractor
# quote: SB36_NS B24_NS W2430_NS
one more base, 21 inch, B21 → 1 B21_NS
2 W2130 → 2 W2130_NS
1 W3015 in white → 1 W3015_WS
floor is gray vinyl, already in → -

# property manager
# quote: none
Apt 1 gray → -
1 SB30 → 1 SB30_GS
1 B12 → 1 B12_GS
Apt 2 white → -
1 SB30 → 1 SB30_WS
2 W3030 → 2 W3030_WS

# homeowner
# quote: W3030_WS W3630_WS B36_NS DB24_NS
can I add 1 DB24 → 1 DB24_NS
and 1 W3030 → 1 W3030_WS
and 1 B30 in white for the pantry closet → 1 B30_WS

# builder's office
# quote: none
Ship to: 220 White Oak Lane → -
Color: Navy → -
4 B30 → 4 B30_NS
1 FSB36 → 1 FSB36_NS
2 W3042 → 2 W3042_NS
2 CM2 → 2 CM2_NS

# homeowner, undecided
# quote: none
1 B36, white or gray, can't decide → ?
1 DB36 in navy → 1 DB36_NS
1 W3636 white → 1 W3636_WS

# designer
# quote: none
drawer bases in navy, all the rest in white → -
2 DB30 → 2 DB30_NS
1 SB36 → 1 SB36_WS
1 B15 → 1 B15_WS
2 W3036 → 2 W3036_WS
1 DB18 → 1 DB18_NS

# contractor, short note
# quote: W3036_NS W1836_NS B30_WS B18_WS
paint on the walls is gray → -
2 W1836 → 2 W1836_NS
1 B30 → 1 B30_WS
1 WF3 36 → 1 WF3 36_NS

# homeowner with a garage project
# quote: B30_WS W3030_WS
For the garage, gray: → -
3 B36 → 3 B36_GS
3 W3630 → 3 W3630_GS
4 TK8 → 4 TK8_GS

# flipper
# quote: none
3 w3030 white → 3 W3030_WS
2 b30 gray → 2 B30_GS
1 sb36 gray → 1 SB36_GS
1 b24 navy → 1 B24_NS
black handles, I have those → -

# homeowner
# quote: none
Hello, we are painting the kitchen walls navy → -
The cabinets will be white → -
1 SB33 → 1 SB33_WS
2 B21 → 2 B21_WS
2 W3336 → 2 W3336_WS

# installer
# quote: B27_GS W2736_GS LS33_GS
Gray Brothers Plumbing comes Tuesday → -
1 LS33 → 1 LS33_GS
1 SB36 → 1 SB36_GS
2 W2736 in white, those go in the hallway → 2 W2736_WS

# homeowner, e-mail
# quote: none
2 W2442 → 2 W2442_WS
1 B24 → 1 B24_NS
1 DB24 → 1 DB24_NS
Top cabinets white, bottom cabinets navy. → -
Regards, Peter → -

# contractor
# quote: W3030_GS W1530_GS B30_NS B15_NS
1 W1530 → 1 W1530_GS
2 B15 → 2 B15_NS
1 BEP → 1 BEP_NS
white countertop gets measured Monday → -

# office manager
# quote: none
break room, gray cabinets → -
1 SB30 → 1 SB30_GS
2 B18 → 2 B18_GS
2 W3030 over the navy couch → 2 W3030_GS
thanks, Amy → -

# homeowner
# quote: none
Is navy more expensive than white? → -
1 B30 → ?
1 B36 → ?
2 W3030 → ?

# designer
# quote: W3042_WS W3642_WS SB36_GS B36_GS
Butler's pantry in navy → -
1 B36 → 1 B36_NS
2 W1842 → 2 W1842_NS
1 WRC3018 → 1 WRC3018_NS

# builder
# quote: none
kitchen, grey → -
2 B33 → 2 B33_GS
1 BBC42-18 → 1 BBC42-18_GS
1 W3336 → 1 W3336_GS
mudroom, white → -
2 W3036 → 2 W3036_WS

# homeowner
# quote: B24_NS W2430_NS SB36_NS
1 W2430 above the white washing machine → 1 W2430_NS
1 B24 next to it → 1 B24_NS
1 TK8 → 1 TK8_NS

# contractor for Mrs. Gray
# quote: W3030_NS W3015_NS B30_WS SB30_WS
Mrs. Gray needs these too: → -
1 B12 → 1 B12_WS
1 W1230 → 1 W1230_NS
1 W3015 → 1 W3015_NS

# homeowner
# quote: none
1 SB36 in navy → 1 SB36_NS
2 B30 in white → 2 B30_WS
2 W3030, same white → 2 W3030_WS
1 B15 in green → ?

# landlord, text
# quote: none
gray again for 18 White St → -
1 sb36 → 1 SB36_GS
1 b18 → 1 B18_GS
w3030 → 1 W3030_GS
w1830 → 1 W1830_GS

# installer
# quote: W2442_WS W3042_WS B24_GS DB24_GS
missing one crown, CM4 → 1 CM4_WS
and 2 TK8 → 2 TK8_GS
also 1 WEP1242 → 1 WEP1242_WS
and one BF6 → 1 BF6_GS

# designer
# quote: none
Uppers - gray → -
2 W3636 → 2 W3636_GS
1 WDC243612 → 1 WDC243612_GS
Lowers - white → -
2 B36 → 2 B36_WS
1 LS36 → 1 LS36_WS

# homeowner
# quote: B30_WS W3036_WS DB18_WS
The gray floor is finally done! → -
2 B30 → 2 B30_WS
1 DB18 → 1 DB18_WS
Bob from Navy Federal sends the payment → -

# flipper
# quote: none
2 b30, 1 sb36 → 2 B30_WS, 1 SB36_WS
2 w3030, 1 w3615 → 2 W3030_WS, 1 W3615_WS
white, like always → -

# contractor
# quote: W3030_WS W2430_WS B30_NS B24_NS
this list is for the basement, all gray → -
2 B30 → 2 B30_GS
1 SB30 → 1 SB30_GS
2 W3030 → 2 W3030_GS

# homeowner
# quote: none
Island is navy → -
1 B36 for the island → 1 B36_NS
1 DB18 for the island → 1 DB18_NS
1 W3036 next to the window → ?

# property manager
# quote: W3030_WS B30_WS SB36_WS
Building on Gray Avenue, unit 9 → -
1 SB36 → 1 SB36_WS
1 B30 → 1 B30_WS
the gray carpet stays → -

# designer
# quote: W3642_WS W1842_WS B36_NS B18_NS
2 W1842 → 2 W1842_WS
1 B18 → 1 B18_NS
1 B36 in gray for the desk → 1 B36_GS
1 FD30 in gray for the desk → 1 FD30_GS

# remodeler
# quote: none
Subject: navy kitchen, Johnson → -
1 FSB36, white farm sink → 1 FSB36_NS
2 DB30 → 2 DB30_NS
1 B09POUT → 1 B09POUT_NS
2 W3036 in white → 2 W3036_WS

# homeowner
# quote: W3030_GS B30_GS
2 W3030 → 2 W3030_GS
1 B30 → 1 B30_GS
1 B24 → 1 B24_GS
my husband's navy uniform hangs in there, so please hurry → -

# contractor
# quote: W3036_GS W2436_GS B36_WS SB36_WS
island, navy: → -
2 B24 → 2 B24_NS
main wall, same colors as on the quote: → -
1 W2436 → 1 W2436_GS
1 B36 → 1 B36_WS

# homeowner, text
# quote: none
1 b30 white → 1 B30_WS
1 b30 navy → 1 B30_NS
1 w3030 white → 1 W3030_WS
the stove is gray steel → -

# small hotel owner
# quote: none
Room 4 in white → -
2 B24 → 2 B24_WS
2 W2430 → 2 W2430_WS
Room 5 in navy → -
1 B24 → 1 B24_NS
1 W2430 → 1 W2430_NS

# installer, phone
# quote: W3030_NS W3630_NS B30_GS B36_GS
hi its Dave White → -
need 1 more B36 → 1 B36_GS
and 2 W3630 → 2 W3630_NS
1 LRM8 → 1 LRM8_NS

# homeowner
# quote: B18_GS W1836_GS SB36_GS
2 B18 → 2 B18_GS
2 W1836 → 2 W1836_GS
1 SB36 in navy, under the white sink → 1 SB36_NS
curtains are white too → -

# handyman
# quote: W3030_WS W1530_WS B30_GS SB33_GS
Wall by the navy door: → -
1 W1530 → 1 W1530_WS
1 B15 → 1 B15_GS
2 SHOE → 2 SHOE_GS

# builder, e-mail
# quote: W3642_NS B36_NS SB36_NS
Add for the Whites at 7 Gray Court: → -
1 B36 → 1 B36_NS
2 W3642 → 2 W3642_NS
1 CM4 → 1 CM4_NS

B30 white → ?
B24 white → ?
Sorry, all in gray → -
`;
