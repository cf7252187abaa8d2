/**
 * Lists as customers write them. After the arrow is what a good salesperson would order, such as "2 B30, 1 SB36". "?"
 * means that they would ask first, and "-" that the row orders nothing. "assembled" and "RTA" are for the whole list.
 * "⇥" is a tab, and an empty line ends a list. Wall cabinets without a height get the most common height of their list.
 */
export const PASTED_LISTS = `
# the contractor who complained
BBC36-12 * 2 → 2 BBC36-12
10 ea 8' toe kick → 10 TK8
B30-2 → 2 B30
2B30 → 2 B30
B30 2ct → 2 B30
2 each of B30, B36 → 2 B30, 2 B36
TK8 4 @ 8' → 4 TK8
B30/B24 2 each → 2 B30, 2 B24
2-b24 1-b36 1-ls36 → 2 B24, 1 B36, 1 LS36
roll out tray for B24 → 1 ROLL-OUT24
corner base 36 → ?
W3336 not W3036 → 1 W3336
either B30 or SB30 → ?
12 24" base cabinet → 12 B24

3⇥BF3⇥15 → ?

Assembled: No → RTA
B30 → 1 B30

my guys will put them together → RTA
B30 → 1 B30

# a remodeler texting from his truck
ok this is the johnson job apt 4 → -
db24 (2) → 2 DB24
b15 left hinge → 1 B15
one 33" base → 1 B33
30" drawr base → ?
make that 2 → ? 2 DB30
wall 2436 - 3 → 3 W2436
36w x 24h x 24 deep for over fridge → 1 W362424
w3642 need two → 2 W3642
3in base filler → 1 BF3
blind corner base 36 → 1 BBC36-12
couple pcs of scribe → 2 SM8
base end panel, just the one → 1 BEP
gotta have it by 3/15 → -

# a designer's software export
#⇥Qty⇥User Code⇥Description⇥Width⇥Height⇥Depth⇥Hinge → -
1⇥1⇥3DB24⇥Base, 3 Drawers⇥24"⇥34 1/2"⇥24"⇥N → 1 DB24
2⇥1⇥SB36FH⇥Sink Base, Full Height Doors⇥36"⇥34 1/2"⇥24"⇥B → 1 SB36
3⇥1⇥LSB36⇥Lazy Susan Base⇥36"⇥34 1/2"⇥36"⇥R → 1 LS36
4⇥2⇥B12L⇥Base, 1 Door 1 Drawer⇥12"⇥34 1/2"⇥24"⇥L → 2 B12
5⇥3⇥W3036BUTT⇥Wall, Butt Doors⇥30"⇥36"⇥12"⇥B → 3 W3036
6⇥1⇥DCW2436⇥Diagonal Corner Wall⇥24"⇥36"⇥12"⇥L → 1 WDC243612
7⇥1⇥RW3624-24⇥Refrigerator Wall⇥36"⇥24"⇥24"⇥B → 1 W362424
8⇥2⇥F336⇥Wall Filler⇥3"⇥36"⇥3/4"⇥N → 2 WF3 36
9⇥1⇥DW24⇥Dishwasher (by others)⇥24"⇥34 1/2"⇥24"⇥N → -
10⇥1⇥DWR3⇥Dishwasher Return⇥3"⇥34 1/2"⇥24"⇥N → ? 1 BEP
11⇥4⇥TKB8⇥Toe Kick Board⇥96"⇥4 1/2"⇥1/4"⇥N → 4 TK8

Room: Kitchen 2nd Fl⇥⇥ → -
Code⇥Finish⇥Count → -
OVC3390 Double Oven⇥Shaker Dove⇥1 → 1 OVD3390
W3612-24DP⇥Shaker Dove⇥1 → 1 W361224
FSB36 Apron Sink Base⇥Shaker Dove⇥1 → 1 FSB36
WEP1236 Wall End Panel⇥Shaker Dove⇥2 → 2 WEP1236
W3930 BUTT⇥Shaker Dove⇥2 → ?
MW2736 Microwave Wall⇥Shaker Dove⇥1 → 1 WMC2736
TF396 Tall Filler 3 x 96⇥Shaker Dove⇥2 → 2 WF3 96
SCM8 Scribe Molding 8'⇥Shaker Dove⇥6 → 6 SM8
BEP24-L Base End Panel⇥Shaker Dove⇥1 → 1 BEP

# a homeowner's letter in whole sentences
Good morning, this is Ruth Feldman from 14 Maple Court, we spoke on Tuesday. → -
I measured again and we need two of the 12 inch wide wall cabinets, the ones that are 36 inches high. → 2 W1236
Instead of the 30 inch base we talked about I would rather have the 33 inch one. → 1 B33
I want two of your pull-out trays inside that 33 inch base. → 2 ROLL-OUT33
For the upper corner, the diagonal wall cabinet that is 24 by 36 will be perfect. → 1 WDC243612
Could you put in a microwave cabinet for the wall, 27 wide and 36 tall? → 1 WMC2736
There is a gap of about 3 inches beside the stove, so one 3 inch base filler, please. → 1 BF3
The wine rack, 30 by 18, goes over the counter by the back door. → 1 WRC3018
On either side of the window I would like the open end shelves for the wall, 36 high, so two of them. → 2 WEOS36
Please include crown molding too, I leave it to you how much. → ? 1 CM2 / 1 CM4
I will also take one of those touch-up kits for the scratches my grandsons will make. → 1 TOUCHUP KIT
Would you send me a sample door so I can see the color in my own light? → 1 SAMPLE DOOR
Thank you so much, and say hello to Denise. → -

# a builder's e-mail for several units and rooms
Hi Karen, please quote the following for the Elm St duplex, delivery week of 4/12. → -
UNIT A - KITCHEN → -
(1) SB36, (2) B24, (1) DB18 → 1 SB36, 2 B24, 1 DB18
W3042 - 4 ea → 4 W3042
W1542 (1L, 1R) → 2 W1542
BBC42 1 pc → 1 BBC42-18
Base fillers: 3" x 3, 6" x 1 → 3 BF3, 1 BF6
Corner upper WDC2442: 1 → 1 WDC244212
Over fridge 36W x 24H x 24D, one → 1 W362424
UNIT B - KITCHEN → -
B12, B30, B36 - one of each → 1 B12, 1 B30, 1 B36
Sink base 33", qty 1 → 1 SB33
Uppers 42" high: two 33" and one 18" → 2 W3342, 1 W1842
Double oven cabinet, 1 → ? 1 OVD3384 / 1 OVD3390 / 1 OVD3396
Toe kick for both units, 10 pcs total → 10 TK8

# spreadsheet cells with a header
Qty⇥Item⇥Description⇥UOM⇥Price⇥Ext → -
2⇥B30⇥Base 30" 2 door 1 drawer⇥EA⇥212.00⇥424.00 → 2 B30
1⇥SB36⇥Sink base 36⇥EA⇥198.00⇥198.00 → 1 SB36
1⇥3DB24⇥3 drawer base⇥EA⇥289.00⇥289.00 → 1 DB24
1⇥LSB36⇥Lazy susan⇥EA⇥345.00⇥345.00 → 1 LS36
4⇥W3036⇥Wall 30x36x12⇥EA⇥176.00⇥704.00 → 4 W3036
1⇥W3624-24⇥above fridge, 24 deep⇥EA⇥231.00⇥231.00 → 1 W362424
3⇥TKB8⇥toe kick 8'⇥PC⇥18.00⇥54.00 → 3 TK8
2⇥CM8⇥crown molding 8 ft⇥PC⇥42.00⇥84.00 → ? 2 CM2 / 2 CM4
⇥⇥⇥⇥Total⇥2,329.00 → -

#⇥SKU⇥Color⇥Unit Price⇥Qty⇥Notes → -
1⇥B12L⇥Shaker White⇥$129.00⇥1⇥left of range → 1 B12
2⇥BBC36⇥Shaker White⇥$264.00⇥1⇥pull 3" off the wall → 1 BBC36-12
3⇥B09POUT⇥Shaker White⇥$238.00⇥1⇥spices → 1 B09POUT
4⇥WF342⇥Shaker White⇥$24.00⇥3⇥ → 3 WF3 42
5⇥BF3⇥Shaker White⇥$19.00⇥2⇥cut to 1 1/2 on site → 2 BF3
6⇥OVD3396⇥Shaker White⇥$689.00⇥1⇥9' ceiling → 1 OVD3396
7⇥REP3096⇥Shaker White⇥$142.00⇥2⇥both sides of fridge → 2 FRIDGE PANEL 3096
8⇥W2442⇥Shaker White⇥$171.00⇥0⇥not needed, hood goes here → -
9⇥DB24⇥Shaker White⇥$289.00⇥⇥for island?? → ? 1 DB24

# spreadsheet cells without a header
1⇥farm sink base 36"⇥319.99⇥319.99 → 1 FSB36
2⇥24" base cabinet, 1 drawer 2 doors⇥187.50⇥375.00 → 2 B24
2⇥12x42 wall, one hinged L one R⇥118.00⇥236.00 → 2 W1242
1⇥corner wall cab 24 x 30 diagonal⇥206.00⇥206.00 → 1 WDC243012
1⇥microwave wall cabinet 27x36⇥224.00⇥224.00 → 1 WMC2736
3⇥roll out trays⇥61.00⇥183.00 → ?
1⇥blind corner base⇥259.00⇥259.00 → ? 1 BBC36-12 / 1 BBC42-18
2⇥skin panel 24 x 34 1/2⇥29.00⇥58.00 → 2 SP2434.5
1⇥wine rack 30x18⇥133.00⇥133.00 → 1 WRC3018
⇥need delivery by 3/15⇥⇥ → -

ISLAND⇥⇥ → -
B36⇥x2⇥back to back → 2 B36
DB30⇥x1⇥pots and pans → 1 DB30
MDB30⇥x1⇥Sharp drawer micro → 1 MDB30
BEP⇥x2⇥ → 2 BEP
OCM8⇥x4⇥corners → 4 OCM8
PERIMETER⇥⇥ → -
B9⇥x1⇥cookie sheets → 1 B09
LS33⇥x1⇥ → 1 LS33
W2130⇥x2⇥1L 1R → 2 W2130
W3330⇥x1⇥2 doors → 1 W3330
W1530⇥x2⇥glass doors → ? 2 W1530, 2 WG1530 / 2 WG1530

# a dictated ramble turned to text
left wall is a base twelve then a base twenty one then the range → 1 B12, 1 B21
right of the range two base twenty fours no sorry one base twenty four and one base twenty seven → 1 B24, 1 B27
corner is a blind base the forty two → 1 BBC42-18
above that uh wall eighteen thirty wall twenty four thirty and two wall thirty thirties → 1 W1830, 1 W2430, 2 W3030
over the stove thirty wide by fifteen high regular depth → 1 W3015
trash pull out eighteen → 1 B18GC
what else what else → -
oh and a pantry → ?
one more of those wall twenty four thirties for the laundry → 1 W2430
light rail uh five sticks and scribe two → 5 LRM8, 2 SM8

# a competitor's quote or packing slip pasted from a PDF
QUOTE #48213   Date 02/11/2026   Expires 03/13/2026 → -
Ln Item Description Qty Unit Price Ext Price → -
1 SW-B30 Base Cabinet 30"W 2 Door 1 Drawer 2 $214.50 $429.00 → 2 B30
2 SW-B09 Base Cabinet 9"W Full Height Door 1 $121.00 $121.00 → 1 B09
3 SW-SB36FH Sink Base 36"W Full Height Doors 1 $238.00 $238.00 → 1 SB36
4 SW-3DB18 Three Drawer Base 18"W 1 $262.00 $262.00 → 1 DB18
5 SW-BLS36 Base Lazy Susan 36" x 36" 1 $359.00 $359.00 → 1 LS36
6 SW-W3042 Wall Cabinet 30"W x 42"H x 12"D 3 $205.00 $615.00 → 3 W3042
7 SW-W361824 Refrigerator Wall 36"W x 18"H x 24"D 1 $229.00 $229.00 → 1 W361824
8 SW-WDC2442 Wall Diagonal Corner 24"W x 42"H 1 $268.00 $268.00 → 1 WDC244212
9 SW-3DB33 Three Drawer Base 33"W 1 $341.00 $341.00 → ?
10 SW-TK8 Toe Kick 96" 4 $16.00 $64.00 → 4 TK8
Subtotal $2,926.00 → -

2 EA W2142 21 X 42 WALL CABINET, 1 DOOR 149.00 298.00 → 2 W2142
1 EA SBA42 CORNER SINK BASE 42 DIAGONAL 335.00 335.00 → 1 SBA42
1 EA WMC2742 MICROWAVE WALL 27 X 42 258.00 258.00 → 1 WMC2742
2 EA WES42 WALL END OPEN SHELF 42H 84.00 168.00 → 2 WEOS42
3 PC LR8 LIGHT RAIL 8' 27.00 81.00 → 3 LRM8
5 PC SHM8 SHOE MOLDING 8' 9.50 47.50 → 5 SHOE

# old-school dealer, terse shorthand
hank - elm st → -
uppers 42h → -
30 / 2 → 2 W3042
18 / 1 → 1 W1842
12 L + R → 2 W1242
diag cor 24 / 1 → 1 WDC244212
lowers → -
36 / 1 → 1 B36
24 3dwr / 2 → 2 DB24
sink 33 → 1 SB33
susan 33 / 1 → 1 LS33
kick 3 pcs → 3 TK8

# careful office manager's e-mail
Good morning Denise, please see our order for the Harbor Street break room. → -
1. 30" base cabinet – Qty: 2 → 2 B30
2. 18" drawer base (three drawers) – Qty: 1 → 1 DB18
3. 36" sink base, for the new sink – Qty: 1 → 1 SB36
4. 18" trash can pull-out cabinet – Qty: 1 → 1 B18GC
5. Wall cabinet, 30" wide x 36" high – Qty: 3 → 3 W3036
6. Wall cabinet, 18" wide x 36" high, hinged on the right – Qty: 1 → 1 W1836
7. Microwave wall cabinet, 27" wide, same height as items 5 and 6 – Qty: 1 → 1 WMC2736
8. Toe kick, 8-foot lengths – Qty: 3 → 3 TK8
9. Crown molding – Qty: 4 → ? 4 CM2 / 4 CM4
10. Touch-up kit – Qty: 1 → 1 TOUCHUP KIT
All cabinets should arrive fully assembled, please. → assembled
Total: 18 pieces → -

1) Copy room → -
a) Base, 36 inches wide: two → 2 B36
b) Base, 12 inches wide: one → 1 B12
c) Wall, 36 x 42: two (2) → 2 W3642
d) Wall, 12 x 42: one (1), door to open left → 1 W1242
e) Roll-out trays for the 36-inch bases in (a): two per cabinet → 4 ROLL-OUT36
2) Director's office, Room 4 → -
a) Two-piece pantry, 24 x 90 x 24: one → 1 PB245424, 1 PW243624
b) Floating shelves, 36 inches: three → ? 3 BEFF36-B / 3 BEFF36-O / 3 BEFF36-W
c) Drawer base, 30 inches: one, to go under the printer → 1 DB30
d) One sample door, for the Director to approve → 1 SAMPLE DOOR

# property manager reordering replacement parts
Bldg C turnover → -
2 pc 96" wall filler 3 inch → 2 WF3 96
1 pc 96" wall filler 6 inch → 1 WF6 96
outside corner moulding 8 ft, need 2 → 2 OCM8
fridge panel apt 4 → 1 FRIDGE PANEL 3096
24x96 skin, 2 sheets → 2 SP2496
glass door for the 15x36 upper, tenant broke it → 1 WG1536
wall end panel 12 x 30 → 1 WEP1230
base end panel next to dishwasher in 3B → 1 BEP
small crown, the 2", 6 pcs → 6 CM2
4 inch crown 3 lengths → 3 CM4
roll out tray for a 30 base, old one cracked → 1 ROLL-OUT30
drawer front for an 18 drawer base → ?
no handles this time, have a box full → -

hey its Ron from Maple Court, same white shaker as last time → -
need 8' toe kick 6 of em → 6 TK8
and the 3in filler that goes between the lower cabs, 2 → 2 BF3
same thing but 6in, just one → 1 BF6
vanity in 2F is shot, 30 wide 21 deep → 1 V3021
12 ft scribe → 2 SM8
fillers for the uppers, 3 inch, 2 → ? 2 WF3 30 / 2 WF3 36 / 2 WF3 42 / 2 WF3 96
can of the matching paint → 1 PAINT

# lines as an AI writes them from a photo of handwriting
- ~~B27 x1~~ B33 x1 → 1 B33
- SB33 x1 ("under window") → 1 SB33
- W2442 x3 → 3 W2442
- W3342 x1, W1842 x2 → 1 W3342, 2 W1842
- Pantry base 18x54 x1 → 1 PB185424
- Pantry top 18x42 x1 → 1 PW184224
- Spice pullout 9" x1 → 1 B09POUT
- W36x24x24 x1 (above fridge) → 1 W362424
- [illegible] x2 → ?
- [sketch of an island, no measurements] → -

# somebody whose English is new
Hello my friend, I need kitchen please → -
cabinet for the wall, high 36 wide 30, two piece → 2 W3036
one cabinet down on floor, wide thirty → 1 B30
cabinet for under sink, thirty six inch → 1 SB36
floor cabinet only drawers 18 inch. I want 2 → 2 DB18
wall cabinet, twelve wide and forty two tall, quantity three → 3 W1242
corner cabinet floor, inside is turning around (susan), 36 → 1 LS36
cabinet for garbage → 1 B18GC
small one for spices, pull out, nine inch → 1 B09POUT
wood for close the hole near wall, 3 inch → ? 1 BF3 / 1 WF3 30 / 1 WF3 36 / 1 WF3 42 / 1 WF3 96
toe kik long 8 feet, 4 pieces → 4 TK8
little kit for fix the scratch → 1 TOUCHUP KIT
my kitchen is ten feet and nine feet → -
thank you very much God bless → -

# bathroom remodeler
Hall bath - 114 Maple, unit 3 → -
VSB30 → 1 V3021
(2) VDB12 → 2 VSD1221
36" vanity w/ drawers on the left → 1 VSD3621L
V3621 white shaker x2 → 2 V3621
BF3 - 3 ea → 3 BF3
VSB24 → ? 1 V2418 / 1 V2421
1 skin for exposed side, 21x34.5 → 1 SP2134.5
toe kick 2 sticks → 2 TK8
over the john: 24w x 30h wall cab → 1 W2430
scribe, 3 pc → 3 SM8
plumber is there 3/15, need by then → -

60in double sink vanity for the master → ?
48 vanity w drawers → 1 VSD4821
vanity sink cab 24 wide 21 deep → 1 V2421
vanity drawer stack 18" → 1 VSD1821
same drawer stack in the guest bath → 1 VSD1821
make-up drawer 30" (knee space) → 1 FD30
two 12x36 wall end panels → 2 WEP1236
wall filler 3x36, qty. 2 → 2 WF3 36
V30 + VSD12 → 1 V3021, 1 VSD1221
VSD2121 one ea side of sink → 2 VSD2121
2 V3621 for the kids bath, 1 for ours → 3 V3621
touch up kit → 1 TOUCHUP KIT
tile guy wants 34 1/2 to top of cab → -
RTA is fine, my guys build em → RTA

# kitchen designer, W x H x D and descriptions
Butler's Pantry (Room 104) → -
Wall, 24 x 36 x 12 ×3 → 3 W2436
Glass door for 18 x 36 wall cabinet, 2 off → 2 WG1836
Microwave drawer base, 30 x 34.5 x 24 → 1 MDB30
Base 12 x 34.5 x 24, one on each side of the microwave drawer → 2 B12
Angled end base, 12 wide → 1 BEA12
Floating shelf, 36 long → ? 1 BEFF36-B / 1 BEFF36-O / 1 BEFF36-W
Scribe molding: 2 sticks → 2 SM8
Counter by others. Hardware by owner. → -

# customer answering an earlier list with corrections
4 W3042 → ?
make that 5 → ? 5 W3042
2 W1842 (one left one right) → 2 W1842
B33 x 1, B36 x 2, DB36 x 1 → 1 B33, 2 B36, 1 DB36
LS36, the 33 is too small → 1 LS36
VSD3621 with drawers on the right, not left → 1 VSD3621R
diagonal wall corner 24x42 instead of the blind one → 1 WDC244212
W2442/W2742 → ? 1 W2442 / 1 W2742 / 1 W2442, 1 W2742
roll outs: 2 for the B33, 4 for the B36s → 2 ROLL-OUT33, 4 ROLL-OUT36
skip the wine rack → -
toe kick 5 not 4 → 5 TK8
You quoted assembled, I want them flat packed → RTA

# A flipper dictating on the phone to a colleague who types it
ok he called back, now the bathrooms → -
upstairs bath, vanity sink cabinet thirty wide twenty one deep → 1 V3021
hall bath 24 inch vanity, 21 deep not 18 → 1 V2421
master gets two vanity sink bases thirty six → 2 V3621
fifteen inch vanity drawer cabinet to go in between the sinks, just one → 1 VSD1521
basement bath vanity with drawers forty two wide, drawers on the left → 1 VSD4221L
mirrors hes getting at lowes → -
one stick of shoe molding → 1 SHOE
he wants all of it already put together → assembled

# An architect's cabinet schedule
CABINET SCHEDULE - SHEET A-601⇥⇥⇥⇥⇥⇥⇥ → -
MARK⇥ROOM⇥DESCRIPTION⇥W⇥H⇥D⇥QTY⇥REMARKS → -
C-01⇥KITCHEN 102⇥BASE CABINET, 2 DOOR 1 DRAWER⇥30"⇥34 1/2"⇥24"⇥2⇥1 ADJ. SHELF → 2 B30
C-02⇥KITCHEN 102⇥BASE CABINET, 3 DRAWER⇥24"⇥34 1/2"⇥24"⇥1⇥ → 1 DB24
C-03⇥KITCHEN 102⇥SINK BASE⇥36"⇥34 1/2"⇥24"⇥1⇥SINK BY OWNER → 1 SB36
C-04⇥KITCHEN 102⇥LAZY SUSAN CORNER BASE⇥36"⇥34 1/2"⇥36"⇥1⇥ → 1 LS36
C-05⇥KITCHEN 102⇥WALL CABINET⇥30"⇥36"⇥12"⇥3⇥BOTTOM @ 54" AFF → 3 W3036
C-06⇥KITCHEN 102⇥WALL CABINET ABOVE REF.⇥36"⇥24"⇥24"⇥1⇥ → 1 W362424
C-07⇥KITCHEN 102⇥WALL CABINET⇥39"⇥36"⇥12"⇥1⇥VERIFY IN FIELD → ?
C-08⇥KITCHEN 102⇥DIAGONAL CORNER WALL CABINET⇥24"⇥36"⇥12"⇥1⇥HINGE LEFT → 1 WDC243612
C-09⇥PANTRY 103⇥PANTRY BASE UNIT⇥24"⇥54"⇥24"⇥2⇥ → 2 PB245424
C-10⇥PANTRY 103⇥PANTRY UPPER UNIT⇥24"⇥36"⇥24"⇥2⇥ → 2 PW243624
C-11⇥NOT USED⇥⇥⇥⇥⇥⇥ → -
C-12⇥KITCHEN 102⇥WALL END PANEL⇥12"⇥36"⇥--⇥2⇥EXPOSED SIDES → 2 WEP1236
TOTAL⇥⇥⇥⇥⇥⇥17⇥ → -

# A contractor's office assistant copying from several texts
Hi Karen, here's what the guys texted me this morning → -
Mike says 2 more of the 30 inch bases → 2 B30
Tony: need a 36 sink base for Birch Ln → 1 SB36
From Mike 8:14am - "3 walls 30x36" → 3 W3036
Luis wants one W1536 and one W1836 → 1 W1536, 1 W1836
Tony again, (2) DB18 the 3 drawer kind → 2 DB18
Mike: "grab me a couple 3 inch base fillers" → 2 BF3
Luis says the customer changed her mind on the wine rack, so none → -
Luis - blind corner base, 36, qty 1 → 1 BBC36-12
Mike says he's short one 24 → ? 1 B24 / 1 W2430 / 1 W2436 / 1 W2442
Tony: "toekick x 5" → 5 TK8
Dave needs the diagonal upper corner cab, 24x42 → 1 WDC244212
Dave says "wall end panels 42 high, 2 of them" → 2 WEP1242
Deliver to 418 Birch Ln, garage code is 2230 → -

PO 7731 Hernandez remodel → -
Jose (voicemail): one pantry base, 18 wide 54 high → 1 PB185424
Jose (voicemail): pantry top 18 wide 36 high, also one → 1 PW183624
Steve's text: fridge panel qty 2 → 2 FRIDGE PANEL 3096
Steve's text: box above fridge 36 wide 24 tall 24 deep → 1 W362424
Steve's text: "Farmhouse sink cab 36 / 1" → 1 FSB36
Bill asked for a 9" spice pullout (just one) → 1 B09POUT
Bill also asked for light rail, 24 ft total → 3 LRM8
Jose, second text: 2 W1242 left and 2 W1242 right → 4 W1242
Bill's photo says "DB 36 - 1, B 27 - 1" → 1 DB36, 1 B27
Steve: W2442 butt doors (1) → 1 W2442
I think Steve wrote 2 or maybe 3 of the B21, hard to read → ? 2 B21 / 3 B21
Jose: roll out trays for a 30 base, 2 → 2 ROLL-OUT30
Jose also wants a 30 inch sink base and two 18 inch bases → 1 SB30, 2 B18
Bill will pick up Thursday around 2 → -

# Another seller's order confirmation e-mail
LN   ITEM       DESCRIPTION                     QTY    UNIT     EXT → -
010  VSB3021    VANITY SINK BASE 30X21          1 EA   212.00   212.00 → 1 V3021
020  VDB1521    VANITY 3 DRAWER BASE 15X21      2 EA   198.00   396.00 → 2 VSD1521
030  B12R       BASE CAB 12 HINGE RIGHT         1 EA   149.00   149.00 → 1 B12
040  W361224    WALL CAB 36X12X24 DEEP          1 EA   163.00   163.00 → 1 W361224
050  BF3        BASE FILLER 3X34-1/2            3 EA    17.00    51.00 → 3 BF3
060  TUK        TOUCH UP KIT                    1 EA    22.00    22.00 → 1 TOUCHUP KIT
070  W2136      WALL CAB 21X36 **CANCELLED**    0 EA   142.00     0.00 → -
080  DOC3390    DOUBLE OVEN CABINET 33X90       1 EA   684.00   684.00 → 1 OVD3390
090  BBC42      BLIND BASE CORNER 42            1 EA   301.00   301.00 → 1 BBC42-18
100  W2742      WALL CAB 27X42 2 DOOR           2 EA   207.00   414.00 → 2 W2742
                MERCHANDISE TOTAL                               2392.00 → -
                SALES TAX 8.25%                                  197.34 → -

# A handyman with many abbreviations and typos
bthrm job apt 4 → -
vnty snk bse 36in 1 → 1 V3621
vanty drwrs 12" 1ea → 1 VSD1221
van 30x21 qt 2 → 2 V3021
vnty w/ drws 36 → ? 1 VSD3621L / 1 VSD3621R
wl cab 24w 30 hi ovr toilt → 1 W2430
shoe mldng 2 → 2 SHOE
no assmbly, il do it → RTA

# kitchen installer's scribbles, typed up
mrs ortiz galley, ceil 8ft → -
sb33 → 1 SB33
b21 + b24 → 1 B21, 1 B24
b9 for cookie sheets → 1 B09
trash pullout 18 nxt to sink → 1 B18GC
uppers 30 tall: 15, 18, 24 → 1 W1530, 1 W1830, 1 W2430
w3015 ovr stove → 1 W3015
blnd base cnr 36, pulls to left → 1 BBC36-12
27 blind upper 30h → 1 WBC2730
lt rail - 3 pc → 3 LRM8
wall fill 3x30, need 2 → 2 WF3 30
b3? cant read my own writing → ? 1 B30 / 1 B33 / 1 B36
1 touchup kit → 1 TOUCHUP KIT

# spreadsheets of five companies
QTY⇥ITEM #⇥DESCRIPTION⇥FINISH → -
2⇥B24⇥BASE 24" 2 DR 1 DRW⇥SHAKER WHITE → 2 B24
1⇥SB36⇥SINK BASE 36"⇥SHAKER WHITE → 1 SB36
1⇥DB24-3⇥3 DRAWER BASE 24"⇥SHAKER WHITE → 1 DB24
4⇥W1836⇥WALL 18X36 1 DR⇥SHAKER WHITE → 4 W1836
1⇥W302424⇥REFR WALL 30X24X24⇥SHAKER WHITE → 1 W302424
1⇥B39⇥BASE 39" 2 DR 2 DRW⇥SHAKER WHITE → ?
3⇥TK8⇥TOE KICK 96"⇥SHAKER WHITE → 3 TK8

SKU⇥On Hand⇥To Order⇥Door Style → -
W2742⇥0⇥2⇥Espresso Shaker → 2 W2742
B09⇥3⇥1⇥Espresso Shaker → 1 B09
SB30⇥1⇥0⇥Espresso Shaker → -
W3036BUTT⇥2⇥4⇥Espresso Shaker → 4 W3036
WMC2736⇥0⇥1⇥Espresso Shaker → 1 WMC2736
TKB8⇥12⇥10⇥Espresso → 10 TK8

# homeowner's e-mail in plain sentences
Hi Karen, → -
We finally measured the kitchen and I think we have everything now. → -
We need one sink base that is 36 inches wide. → 1 SB36
There should be two 18 inch base cabinets, one on each side of the stove. → 2 B18
Then please add a three-drawer base, 24 inches wide, for the silverware. → 1 DB24
In the corner we would like the 33 inch lazy susan. → 1 LS33
For the garbage we'd like the cabinet with the pull-out trash can. → 1 B18GC
Above the counter there are four wall cabinets, each 30 inches wide and 36 inches tall. → 4 W3036
Over the refrigerator we want one that is 36 wide, 24 high and 24 deep. → 1 W362424
My husband would like the narrow spice pull-out, the 9 inch one. → 1 B09POUT
We also need a pantry. → ?
I think three of the eight foot toe kicks will be enough. → 3 TK8
Could you include a touch-up kit? → 1 TOUCHUP KIT
Please have everything come assembled, since my husband has a bad back. → assembled
Thanks so much, Linda → -

# carpenter, W x H, hardly any codes
Sizes are W x H, face to face → -
2 uppers 15 x 30 → 2 W1530
upper 33 x 30 (3) → 3 W3330
30 x 34-1/2 base, 2 doors → 1 B30
36 x 34.5 sink base, false front → 1 SB36
18 x 34.5 base all drawers - 2 off → 2 DB18
corner upper 24 x 30, angled front → 1 WDC243012
30 x 12 upper above fridge, 24 deep → 1 W301224
wall filler 3 x 30, 4 pcs → 4 WF3 30
30 x 96 panel for fridge side x 2 → 2 FRIDGE PANEL 3096
8 ft toe kick boards - 5 → 5 TK8
scribe mould 8', four lengths → 4 SM8
26 x 30 upper → ?
walls out of plumb 1/2" over 8' → -

For the mud room and bath: → -
three base units 36 wide x 34.5 high → 3 B36
uppers, 27 x 36, qty 2 → 2 W2736
21 x 34.5 drawer stack, 24 deep → 1 DB21
open end shelf for the wall run, 36 high → 1 WEOS36
vanity 30 x 34.5 x 21 deep, for sink → 1 V3021
36 x 15 upper and 30 x 15 upper, one each → 1 W3615, 1 W3015
base 12 x 34.5 hinge left; base 15 x 34.5 hinge right → 1 B12, 1 B15
1 sheet skin 24 x 96 → 1 SP2496
fillers 3 wide, 2 pcs → ? 2 BF3 / 2 WF3 30 / 2 WF3 36
flat pack is fine, I'll build them → RTA

# dealer, terse codes, counts in every place
wht shaker, all assembled → assembled
V3021: 2 → 2 V3021
VSB24 3 → ? 3 V2418 / 3 V2421
VDB15 / 2 → 2 VSD1521
ROT30 4 ea → 4 ROLL-OUT30
W3018 1 W3015 2 → 1 W3018, 2 W3015
4pcs WEP1242 → 4 WEP1242
BEP -2- → 2 BEP
OCM8 2 pcs @ 21.50 → 2 OCM8
CM 6 → ? 6 CM2 / 6 CM4
no hdwe → -

# A plumber's texts from the truck
hey its dave w northside plumbing, got that kitchen on elm → -
need a 36 sink base → 1 SB36
2 of the 18 drawer stacks → 2 DB18
b27 just the one → 1 B27
couple 12in bases → 2 B12
blind corner base the 42 one → 1 BBC42-18
diagonal sink base 42 for the corner sink → 1 SBA42
trash pullout cab → 1 B18GC
3 uppers 30x30 → 3 W3030
upper 30 wide 15 tall goes over the stove → 1 W3015
toekick 2 pcs → 2 TK8
3 or 4 sticks of scribe → ? 3 SM8 / 4 SM8
dont need the dishwasher panel anymore → -
flat pack is fine ill put em together → RTA

# An export of a design program
"Tag","Part","Count","Room" → -
"C01","PW243624",1,"Pantry" → 1 PW243624
"C02","PB245424",1,"Pantry" → 1 PB245424
"C03","SB33-2D",1,"Kitchen" → 1 SB33
"C04","BBC36 LH",1,"Kitchen" → 1 BBC36-12
"C05","DP2434.5",2,"Island" → 2 DP2434.5
"C06","SCM 96in",5,"Kitchen" → 5 SM8

# An invoice of another supplier, pasted for a quote
INVOICE 20418     DATE 02/11/2026     TERMS NET 30 → -
BILL TO: HARLOW RENOVATIONS LLC, 1180 KESTREL AVE UNIT 3 → -
QTY   ITEM   DESCRIPTION   UNIT PRICE   AMOUNT → -
2.00   B21-SW   BASE 21" 1 DOOR 1 DRAWER   184.00   368.00 → 2 B21
1.00   DSB36   DIAGONAL SINK BASE 36"   312.00   312.00 → 1 SBA36
1.00   LSB33   LAZY SUSAN 33X33   341.50   341.50 → 1 LS33
4.00   W1830-SW   WALL 18WX30H 1 DOOR   121.00   484.00 → 4 W1830
1.00   W3315-24   REFRIGERATOR WALL 33WX15HX24D   203.00   203.00 → 1 W331524
1.00   DB33   3 DRAWER BASE 33"   398.00   398.00 → ?
2.00   BF6   BASE FILLER 6"   31.00   62.00 → 2 BF6
6.00   CRN4-8   CROWN MOLDING 4" X 8'   54.00   324.00 → 6 CM4
3.00   SHM8   SHOE MOLDING 8'   12.00   36.00 → 3 SHOE
24.00   HW-128BN   BAR PULL 5" BRUSHED NICKEL   4.25   102.00 → ?
1.00   SD-SW   SAMPLE DOOR SHAKER WHITE   25.00   25.00 → 1 SAMPLE DOOR
3.00   ROT30   ROLLOUT TRAY FOR 30" BASE   68.00   204.00 → 3 ROLL-OUT30
1.00   WMC2742   WALL MICROWAVE 27X42   266.00   266.00 → 1 WMC2742
1.00   PW183624   UTILITY WALL 18WX36HX24D   287.00   287.00 → 1 PW183624
2.00   WEP42   WALL END PANEL 12X42   39.00   78.00 → 2 WEP1242
FREIGHT, CURBSIDE   189.00 → -
SHIP ALL UNASSEMBLED (RTA) → RTA

# A shopping list with check boxes, from a phone
- [ ] floating shelves 42", two → ? 2 BEFF42-B / 2 BEFF42-O / 2 BEFF42-W
- [ ] island end blocks, 4 → 4 IEB-3
- [ ] three base end panels → 3 BEP
- [ ] 6 shoe molding → 6 SHOE
- [ ] touch up kit → 1 TOUCHUP KIT
- [ ] open end shelf for the uppers, 30" tall → 1 WEOS30
- [ ] traditional light rail 8ft – 3 → 3 TLR8
- [x] faucet, got it at costco → -

# A WhatsApp chat, exported with names and times
3/16/26, 17:41 - Tanya R.: <Media omitted> → -
3/16/26, 17:42 - Tanya R.: vsd3621 drawers on the left → 1 VSD3621L
3/16/26, 17:42 - Tanya R.: W3021 and W3018 1 each → 1 W3021, 1 W3018
3/16/26, 17:44 - Tanya R.: 2 skin panels 36x96 → 2 SKIN PANEL 3696
3/16/26, 17:44 - Tanya R.: two 9x42 uppers → 2 W0942
3/16/26, 17:45 - Tanya R.: the little base end shelf 9" → 1 BES09
3/16/26, 17:45 - Tanya R.: w3318 → ? 1 W331824
3/16/26, 17:47 - Tanya R.: can u build them for me? want it all assembled → assembled
3/16/26, 17:48 - Tanya R.: lazy susan 33" ☺️ → 1 LS33

# remodeler, texting from the truck
hey mike its dan, this is for the henderson job → -
b30 x2 → 2 B30
1 sb36 → 1 SB36
db18 just one → 1 DB18
w3036 (2) → 2 W3036
couple w1536 → 2 W1536
30x18 upper over the hood → 1 W3018
fridge upper 36w 24h 24 deep → 1 W362424
lazy susan 36 → 1 LS36
trash pullout → 1 B18GC
toekick 3 pcs → 3 TK8
lite rail, 3 sticks → 3 LRM8
2 of the 3" fillers for the bases → 2 BF3
wall filler 3x36 → 1 WF3 36
crown, 4 pcs → ? 4 CM2 / 4 CM4
b12 n b21 one each → 1 B12, 1 B21
touch up kit → 1 TOUCHUP KIT
all white shaker, need by the 15th → -

# dealer, codes from another maker's book
PO 88341 / Ridgeway → -
SB36FH 1 → 1 SB36
B18L 2 → 2 B18
3DB24 - 2 ea → 2 DB24
W3630BUTT 2 → 2 W3630
LSB36R 1 → 1 LS36
WBC2730L 1 → 1 WBC2730
WDC2430 1 ea → 1 WDC243012
W3012X24DP 1 → 1 W301224
ROT24 roll out tray 4 → 4 ROLL-OUT24
BWB18 waste basket base 1 → 1 B18GC
TKB8 x 4 → 4 TK8
SCM scribe 3 → 3 SM8
WF330 2 → 2 WF3 30
B42 1 → ?
W1230R 1, W1230L 1 → 2 W1230
CM8 crown 3 → ? 3 CM2 / 3 CM4
BEP 2 → 2 BEP
cust p/u, call when in → -

# spreadsheet cells without headers
B27⇥2⇥$298 → 2 B27
SB30⇥1⇥$275 → 1 SB30
DB12⇥1⇥$284⇥3 drawer → 1 DB12
W2736⇥2⇥$221 → 2 W2736
W3021⇥1⇥$168⇥above range → 1 W3021
LS33⇥1⇥$419 → 1 LS33
BF6⇥1⇥$24 → 1 BF6
DB33⇥1⇥$476 → ?
OCM8⇥2⇥$19⇥outside corner → 2 OCM8
⇥⇥total w/o tax⇥$2,722 → -

# apartment builder, totals for a building
Bldg C, 12 identical kitchens, counts are totals for all → -
12 ea SB30 → 12 SB30
24 ea. B15 (12 L / 12 R) → 24 B15
DB15 three drawer, 12 ea → 12 DB15
W3015 over the micro = 12 → 12 W3015
36 pcs wall 15x30 → 36 W1530
12 blind corner bases, 36" → 12 BBC36-12
WBC 27x30, 12 pcs → 12 WBC2730
base end panels, one dozen → 12 BEP
30 lengths 8 ft toe kick → 30 TK8
BF3 fillers, qty 24 → 24 BF3
scribe mldg 36 pcs → 36 SM8
shoe molding - 40 lengths → 40 SHOE
12 vanities 30" x 21" → 12 V3021
12 vanities 24" → ? 12 V2418 / 12 V2421
Touch-up kits: 6 → 6 TOUCHUP KIT
Ship flat packed, our crew puts them together → RTA
Deliver to the trailer, gate code 4471 → -

# kitchen designer, wall by wall
Hi Steph, here is the Okafor kitchen, rev 3: → -
Sink wall base, L to R: B12L, DB18, SB36, B15R → 1 B12, 1 DB18, 1 SB36, 1 B15
Sink wall uppers: W1842, W3642, W1842 → 2 W1842, 1 W3642
Range wall: one DB30 each side of the range → 2 DB30
Corner: LS33 w/ WDC2442 above → 1 LS33, 1 WDC244212
Hood wall stays open, no cabinet → -
Fridge: W362424 and two 30x96 fridge panels → 1 W362424, 2 FRIDGE PANEL 3096
Tall: PB2454 with PW2442 on top → 1 PB245424, 1 PW244224
Island: B24 (3), MDB30 (1) → 3 B24, 1 MDB30
Island ends: decorative door panel 24 x 34.5, qty 2 → 2 DP2434.5
Island corners: 2 lengths OCM8 → 2 OCM8
Open shelves: two 42" floating → ? 2 BEFF42-B / 2 BEFF42-O / 2 BEFF42-W
Pilasters: 3" fluted, one on each side of the sink → 2 FP24-3
Trim: 4 LRM8, 3 SM8, 5 TK8 → 4 LRM8, 3 SM8, 5 TK8
Fillers: WF3x42 (2), BF3 (1) → 2 WF3 42, 1 BF3
Finished ends: WEP1242, 2 pcs → 2 WEP1242
Crown is TBD with the client, please leave it out for now → -

# house flipper, fast and with typos
yo need prices on these for the elm st house → -
2 30" bases → 2 B30
sink bace 36 → 1 SB36
15 drawr base (2) → 2 DB15
lazy suzan 33 → 1 LS33
36 farmhouse sink base → 1 FSB36
farm sink base 30 → ?
12w x 30h x 12d uppers x2 → 2 W1230
uper cabnet 36x30 1 → 1 W3630
24d x 21w x 34.5h base, one → 1 B21
B33 + B27 → 1 B33, 1 B27
3 wall cabs 18 wide 30 tall → 3 W1830
blind cornr wall 27x30 → 1 WBC2730
wall 30x12 for over the fridge, reg 12 deep → 1 W3012
toe kik 4 → 4 TK8
fridge panel x 1 → 1 FRIDGE PANEL 3096
3" filler 2 → ?
dont need handles got a box of em → -

# a designer's export
#⇥Qty⇥User Code⇥Description⇥Hinge⇥List → -
1⇥1⇥W3036 BUTT⇥Wall 30W 36H 2 Doors⇥None⇥412.00 → 1 W3036
2⇥2⇥W1836⇥Wall 18W 36H 1 Door⇥L⇥596.00 → 2 W1836
3⇥1⇥WDC2436⇥Diagonal Corner Wall 24W 36H⇥R⇥455.00 → 1 WDC243612
4⇥1⇥W362424⇥Refrigerator Wall 36W 24H 24D⇥None⇥438.00 → 1 W362424
5⇥1⇥REF36⇥Refrigerator 36W (by others)⇥⇥0.00 → -
6⇥2⇥REP3096⇥Refrigerator Panel 30 x 96⇥⇥380.00 → 2 FRIDGE PANEL 3096
7⇥1⇥SB36FH⇥Sink Base 36W Full Height Doors⇥None⇥389.00 → 1 SB36
8⇥1⇥DW24⇥Dishwasher 24W (by others)⇥⇥0.00 → -
9⇥2⇥DB24-3⇥Three Drawer Base 24W⇥⇥1,044.00 → 2 DB24
10⇥1⇥LSB36⇥Lazy Susan Base 36 x 36⇥R⇥618.00 → 1 LS36
11⇥1⇥B39⇥Base 39W 2 Doors 2 Drawers⇥None⇥477.00 → ?
12⇥3⇥ROT30⇥Roll Out Tray for 30 Base⇥⇥255.00 → 3 ROLL-OUT30
13⇥4⇥TKB8⇥Toe Kick 96L⇥⇥88.00 → 4 TK8
14⇥2⇥WF336⇥Wall Filler 3W 36H⇥⇥74.00 → 2 WF3 36
Cabinet total⇥⇥⇥⇥⇥5,226.00 → -

# a homeowner's letter
Dear Sir or Madam, → -
My husband and I are finally redoing our kitchen after 22 years. → -
Under the window we need a sink cabinet, 36 inches wide. → 1 SB36
To the left of the sink there should be a lower cabinet that is all drawers, 24 inches wide. → 1 DB24
To the right of the dishwasher, one ordinary lower cabinet, 18 inches. → 1 B18
We would also like a lazy susan for the corner. → ? 1 LS33 / 1 LS36
For the walls, three cabinets 30 inches wide and 36 inches tall. → 3 W3036
A narrow wall cabinet, 12 wide by 36 tall, goes beside the hood. → 1 W1236
I have always wanted one of those cabinets where the trash can pulls out. → 1 B18GC
And a little pull-out for my spices, the 9 inch kind. → 1 B09POUT
The cabinet above the refrigerator should be 36 wide, 18 high and 24 deep. → 1 W361824
We also have room for a pantry cabinet, about 18 inches wide. → ?
My nephew will put everything together, so it may all come in flat boxes. → RTA
Our number is 555-0142, best after 4 pm. → -
Sincerely, Margaret Hollis → -

# a spreadsheet with headers
SKU⇥Room⇥Unit price⇥Qty⇥Ext → -
W2736⇥Kitchen⇥$148.00⇥2⇥$296.00 → 2 W2736
W3012⇥Kitchen⇥$92.00⇥1⇥$92.00 → 1 W3012
B27⇥Kitchen⇥$171.00⇥0⇥$0.00 → -
3DB15⇥Kitchen⇥$205.00⇥2⇥$410.00 → 2 DB15
VSB36⇥Bath 1⇥$199.00⇥1⇥$199.00 → 1 V3621
VSD36⇥Bath 2⇥$312.00⇥1⇥$312.00 → ? 1 VSD3621L / 1 VSD3621R
CM4⇥Kitchen⇥$41.00⇥6⇥$246.00 → 6 CM4
WEP1236⇥Kitchen⇥$28.00⇥2⇥$56.00 → 2 WEP1236
WF342⇥Kitchen⇥$22.00⇥2⇥$44.00 → 2 WF3 42
Subtotal⇥⇥⇥⇥$1,655.00 → -

# spreadsheet cells without headers
2⇥base cabinet 36"⇥$238.00⇥$476.00 → 2 B36
1⇥microwave drawer base 30"⇥$265.00⇥$265.00 → 1 MDB30
1⇥microwave wall cabinet 27 x 42⇥$231.00⇥$231.00 → 1 WMC2742
4⇥wall cabinet 18 x 42⇥$139.00⇥$556.00 → 4 W1842
1⇥wall cabinet 21"⇥$128.00⇥$128.00 → 1 W2142
1⇥knee drawer 30" for the desk⇥$96.00⇥$96.00 → 1 FD30
1⇥glass door 18 x 42⇥$84.00⇥$84.00 → 1 WG1842
3⇥outside corner molding 8'⇥$19.00⇥$57.00 → 3 OCM8
1⇥stemware holder 30"⇥$45.00⇥$45.00 → 1 GH30
⇥delivery⇥⇥$150.00 → -
⇥⇥⇥$2,088.00 → -

# a dealer's purchase orders
PO 20417 - ship to store → -
(3) W3330 → 3 W3330
(1) W2130-R → 1 W2130
W3615 - 1 pc → 1 W3615
WBC2730 (1) → 1 WBC2730
WEC1230 LH (1) → 1 WEC1230
B36 / 2 ea → 2 B36
BBC42 LH / 1 ea → 1 BBC42-18
3DB30 / 1 ea → 1 DB30
SBA42 qty 1 → 1 SBA42
TK8 qty 10 → 10 TK8
WF396 qty 2 → 2 WF3 96
CROWN 8' qty 8 → ? 8 CM2 / 8 CM4
B18L qty 1, B18R qty 2 → 3 B18
W1536 - 1 LH, 1 RH → 2 W1536

# a builder, by lot
Lot 14, Birch model, 3 bd 2 ba → -
Kit bases: B24 x2, B36, SB36, DB18 → 2 B24, 1 B36, 1 SB36, 1 DB18
Kit uppers, all 30 tall: 36, 36, 24, 18 wide → 2 W3630, 1 W2430, 1 W1830
Above range: W3015, one → 1 W3015
Corner: 36 susan → 1 LS36
M bath: 2 ea V3621 → 2 V3621
Hall bath: vanity 30" w/ sink → 1 V3021
Hall bath: 12" vanity drawer cabinet → 1 VSD1221
Laundry - (2) 30x30 uppers → 2 W3030
Fridge: 30x96 panels, one each side → 2 FRIDGE PANEL 3096
Over fridge: 36x18 → 1 W3618
Shoe molding, 6 pcs → 6 SHOE
Everything comes assembled, my crew just hangs them → assembled

# an installer on site
Site measure, 88 Porter unit 6 → -
left run L to R: B18 / SB36 / DW / B30 → 1 B18, 1 SB36, 1 B30
right run: DB36 + B09 → 1 DB36, 1 B09
uppers: W1830 / W3630 / W3030 x2 → 1 W1830, 1 W3630, 2 W3030
wall cab over hood 30w x 12h → 1 W3012
24x30 diag. corner wall → 1 WDC243012
1 3/4 gap at the wall so 1 base filler 3" → 1 BF3
open end shelf for the wall, 30h → 1 WEOS30
skin 24 x 34 1/2 for side of DW → 1 SP2434.5
base 40" → ?
12" spice pullout by the range → 1 B12POUT
lt rail (3) 8' → 3 LRM8
RTA ok, we assemble on site → RTA

# a landlord's e-mails
Re: Quote 5581 - a few things for apt 12 → -
1) B27, white → 1 B27
2) W2730 – 1 → 1 W2730
3) two pull-out trays, 27" → 2 ROLL-OUT27
4) pantry base 18 x 54 → 1 PB185424
5) pantry wall 18 x 36 x 24 → 1 PW183624
6) base cabinet 16" → ?
7) medicine cabinet → ?
8) decorative door panel 24 x 34.5 – one → 1 DP2434.5
9) wine rack cabinet 30x18 → 1 WRC3018
10) W1530, hinge on the left → 1 W1530
Deliver between 8 and 12 please → -

# a shopper pasting another shop's cart
Your Cart (12 items) → -
Shaker White W3036B Wall Cabinet 2 Door 30"W x 36"H x 12"D Qty: 2 $379.98 → 2 W3036
Shaker White B18 Base Cabinet 1 Door 1 Drawer 18"W Qty: 1 $184.99 → 1 B18
Shaker White SB36 Sink Base 2 Door 36"W x 34.5"H x 24"D Qty: 1 $219.99 → 1 SB36
Shaker White BSP09 Spice Pull Out Base 9"W Qty: 1 $204.99 → 1 B09POUT
Shaker White BWB18 Waste Basket Base 18"W Qty: 1 $289.99 → 1 B18GC
Shaker White TK96 Toe Kick 96"L Qty: 3 $44.97 → 3 TK8
Shaker White Floating Shelf 42" Qty: 3 $239.97 → ?
Remove | Save for later → -
Ships ready to assemble (RTA) → RTA
Subtotal: $1,564.88 → -

# remodeler texting from a truck
hey its mike, job on 4th st → -
need 2 b30s → 2 B30
sb36 → 1 SB36
3 drawer base 18 → 1 DB18
w3036 x3 → 3 W3036
w1836 one left one right → 2 W1836
24 wall cab → 1 W2436
w1236 → 1 W1236
wall 30x18 goes over the stove → 1 W3018
lazy susan → ? 1 LS33 / 1 LS36
4 sticks of toe kick → 4 TK8
3in base filler, 2 of em → 2 BF3
touch up kit → 1 TOUCHUP KIT
ill swing by thurs around 2 → -

# homeowner's letter
Dear Susan, → -
Thank you for your help yesterday! We do want two of the roll-out trays, the 24 inch ones. → 2 ROLL-OUT24
My husband measured and we believe we need one 36 inch sink base. → 1 SB36
We would also like two base cabinets that are 24 inches wide, → 2 B24
and a drawer base, 21 inches wide, for the silverware. → 1 DB21
For the corner we would love the 33 inch lazy susan. → 1 LS33
Above the sink there is a window so nothing goes there. → -
On the left wall, one wall cabinet 30 wide by 42 high → 1 W3042
and two wall cabinets 18 wide by 42 high. → 2 W1842
There should also be a 24 inch wide wall cabinet beside the refrigerator. → 1 W2442
We have to have a pull-out for the trash can! → 1 B18GC
Could you include a little can of touch-up, the kit I mean? → 1 TOUCHUP KIT
We'd like some crown molding on top, too. → ? 1 CM2 / 1 CM4
Warmly, Carol Whitcomb → -

# spreadsheet with headers, property manager
Unit⇥Item⇥Size⇥Qty⇥Notes → -
204⇥Base cabinet⇥30"⇥2⇥ → 2 B30
204⇥Sink base⇥30"⇥1⇥disposal side R → 1 SB30
204⇥Wall cabinet⇥30x30⇥3⇥ → 3 W3030
204⇥Wall cabinet⇥12x30⇥1⇥hinge left → 1 W1230
204⇥Drawer base⇥15"⇥1⇥3 drawers → 1 DB15
204⇥Wall cabinet⇥30x15⇥1⇥over range → 1 W3015
310⇥Vanity sink base⇥24 x 18⇥1⇥small bath → 1 V2418
310⇥Vanity sink base⇥24"⇥1⇥ → ? 1 V2418 / 1 V2421
310⇥Base cabinet⇥18"⇥1⇥2 doors broken → 1 B18
310⇥Toe kick⇥8 ft⇥2⇥ → 2 TK8
310⇥Countertop⇥72"⇥0⇥tenant has one → -
415⇥Wall cabinet⇥36x30⇥2⇥ → 2 W3630
415⇥Wall cabinet⇥18"⇥2⇥ → 2 W1830
415⇥Blind corner base⇥36"⇥1⇥pull to left → 1 BBC36-12
415⇥Base filler⇥3"⇥1⇥ → 1 BF3
415⇥Wall filler⇥3x30⇥1⇥ → 1 WF3 30
415⇥Base cabinet⇥⇥1⇥ask Dave for width → ?
415⇥Base end panel⇥⇥2⇥ → 2 BEP
415⇥Shoe molding⇥⇥4⇥ → 4 SHOE
⇥⇥TOTAL⇥28⇥ → -

# spreadsheet without headers, small dealer's reorder
2⇥B21⇥$172.00⇥$344.00 → 2 B21
1⇥FSB36⇥$341.00⇥$341.00 → 1 FSB36
3⇥W2736⇥$188.00⇥$564.00 → 3 W2736
1⇥PB2454⇥$520.00⇥$520.00 → 1 PB245424
1⇥PW2436⇥$310.00⇥$310.00 → 1 PW243624
10⇥OCM8⇥$11.00⇥$110.00 → 10 OCM8
1⇥FRIDGE PANEL 30X96⇥$145.00⇥$145.00 → 1 FRIDGE PANEL 3096
2⇥W2436-GD⇥$215.00⇥$430.00 → 2 W2436
⇥⇥freight⇥$175.00 → -
⇥⇥⇥$2,939.00 → -

# dictated ramble, voice to text
hey it's Ray again different job this one's a bathroom and a bar → -
so a vanity forty eight inches the one with drawers → 1 VSD4821
and a vanity thirty six with the drawers on the right → 1 VSD3621R
for the bar two twelve inch base cabinets and a twenty one inch base → 2 B12, 1 B21
a stemware holder you know for the wine glasses → 1 GH30
one wall cabinet eighteen wide thirty high and one twenty four wide thirty high → 1 W1830, 1 W2430
the angled base end cabinet twelve inch → 1 BEA12
an oven cabinet thirty three wide → ? 1 OVD3384 / 1 OVD3390 / 1 OVD3396
they have eight foot ceilings by the way → -

# dealer's purchase order, other makers' codes
PO# 88213 / ship to store 3 → -
2 EA B18L SHAKER WHITE → 2 B18
1 EA B21R SHAKER WHITE → 1 B21
2 EA DB24-3 SHAKER WHITE → 2 DB24
1 EA LSB33 SHAKER WHITE → 1 LS33
1 EA SB36 SHAKER WHITE → 1 SB36
3 EA W3030BUTT SHAKER WHITE → 3 W3030
2 EA W1530L SHAKER WHITE → 2 W1530
1 EA WBC2730 SHAKER WHITE → 1 WBC2730
1 EA W3015 SHAKER WHITE → 1 W3015
1 EA BBC45 SHAKER WHITE → ?
1 EA BWB18 WASTEBASKET BASE SHAKER WHITE → 1 B18GC
4 EA TKB8 SHAKER WHITE → 4 TK8
3 EA SCM SHAKER WHITE → 3 SM8
1 EA TUK TOUCH UP KIT SHAKER WHITE → 1 TOUCHUP KIT
TERMS NET 30 → -

# flipper
yo same color as my last 2 flips → -
base 36 → 1 B36
base 15 x2 → 2 B15
base 12 → 1 B12
sink 36 → 1 SB36
3 drawer base 30 → 1 DB30
walls 36x30 x2 → 2 W3630
wall 15x30 → 1 W1530
wall 18x30 x2 → 2 W1830
wall 30 by 12 for above fridge, regular depth → 1 W3012
wall 21 → 1 W2130
vanity 60 → ?
toekick 3 pcs → 3 TK8
no panels on this one, budget is tight → -
base end panel x2 → 2 BEP

# handyman measuring the old kitchen, w x h x d
Bath #2 → -
Vanity w/ sink 24 x 21 deep, 1 → 1 V2421
Vanity 42 wide, drawers left side, 1 → 1 VSD4221L
Vanity 42 wide w/ drawers, 1 → ? 1 VSD4221L / 1 VSD4221R
Wall 24"W x 30"H, 1 → 1 W2430
Drawer vanity 21 x 21, 1 → 1 VSD2121
Side skin 21 x 34.5, 2 → 2 SP2134.5
Toe kick 8', 1 → 1 TK8
Mirror 30 x 36 - we keep the old one → -

# interior designer's e-mail
Home office / built-ins: → -
– One 30" knee drawer and two 18" drawer bases, for the desk → 1 FD30, 2 DB18
– A pair of 24" base cabinets → 2 B24
– A trio of 30" × 36" wall cabinets → 3 W3036
– Floating shelves, BEFF42-O, a pair → 2 BEFF42-O
– Decorative door panel → ?
– Two decorative door panels, 24 × 34.5 → 2 DP2434.5
– Base molding, SBM2, five lengths → 5 SBM2
– Traditional light rail, 8', three lengths → 3 TLR8

# countertop shop, mostly baths
Good morning! Bathrooms for the Petersens, details below. → -
Hall bath: 1 vanity sink cabinet 30x21 → 1 V3021
Hall bath: 1 vanity drawer unit 12" → 1 VSD1221
Master: 2 vanity sink bases 36", 1 vanity drawer stack 18" → 2 V3621, 1 VSD1821
Master: two pcs base filler 3" → 2 BF3
Powder room: vanity 24 wide 18 deep → 1 V2418
Guest: 36" vanity w/ drawers, left → 1 VSD3621L
Kids bath: vanity w/ drawers, size to be confirmed → ?
All baths: toe kick, 3 pieces total → 3 TK8
Tops are ours, 3cm quartz, don't quote those → -
All baths: 1 touch up kit → 1 TOUCHUP KIT

# retired engineer, very exact
Item A: Base cabinet, nominal width 30 in., quantity one (1) → 1 B30
Item B: Base cabinet, nominal width 15 in., quantity two (2) → 2 B15
Item C: Sink base, 33 in., quantity one (1); cutout 31.25 in. → 1 SB33
Item D: Blind corner base, 36 in., quantity one (1) → 1 BBC36-12
Item E: Wall cabinet, 24 in. W × 30 in. H, quantity two (2) → 2 W2430
Item F: Wall cabinet, 12 in. W × 30 in. H, quantity two (2) → 2 W1230
Item G: Wall cabinet, 36 in. W × 12 in. H × 24 in. D, quantity one (1) → 1 W361224
Item H: Blind corner wall cabinet, 27 in. W × 30 in. H, quantity one (1) → 1 WBC2730
Item I: Pull-out trays for a 30 in. base, quantity two (2) → 2 ROLL-OUT30
Item J: Skin panel, 24 in. × 34.5 in., quantity one (1) → 1 SP2434.5
Item K: Side panel, 36 in. × 96 in., quantity one (1) → 1 SIDE PANEL 3696
Item L: Pantry base, 54 in. high, quantity one (1) → ? 1 PB185424 / 1 PB245424
Item M: Outside corner molding, 8 ft, quantity three (3) → 3 OCM8
Item N: Intentionally left blank → -
Item O: Base end cabinet, 24 in., quantity one (1) → 1 BEC24

# church kitchen volunteer
And for the nursery: → -
One vanity sink cabinet, 24 x 21 → 1 V2421
base cabinet 21", just the one → 1 B21
3 drawer base 15 → 1 DB15
30" x 36" wall cabinet, 2 (one on each side of the window) → 2 W3036
12" x 36" wall cabinet, 1 → 1 W1236
wall end shelf, open, 36 → 1 WEOS36
36" floating shelf in white or oak, not sure yet → ? 1 BEFF36-W / 1 BEFF36-O
Base end panels, 2 → 2 BEP
Budget is $2,400 for this room → -

# a remodeler texting from his truck
bath at the Kowalski house → -
vanity 30 w sink → 1 V3021
drawer vanity 15 wide x1 → 1 VSD1521
24 vanity the shallow one 18 deep → 1 V2418
toe kick 1 → 1 TK8
touch up kit → 1 TOUCHUP KIT
put em together for me im slammed → assembled

# a homeowner's letter
Dear Sir or Madam, → -
We are finally redoing our kitchen after 31 years and my neighbor Ruth recommended you. → -
Under the window we would like a 36 inch sink cabinet. → 1 SB36
To the left of the sink goes one 24" base cabinet with drawers, for my pots. → 1 DB24
On the other side of the dishwasher please put two 15 inch base cabinets. → 2 B15
In the corner I want the lazy Susan, the 33 inch size. → 1 LS33
My husband insists on the pull-out trash can, so one of those too. → 1 B18GC
Next to the stove we have room for the narrow spice pull-out, 9 inches. → 1 B09POUT
For the upper cabinets, three that are 30 inches wide and 30 inches high. → 3 W3030
Also two upper cabinets 18 wide by 30 high, → 2 W1830
and a 12 inch wide upper cabinet by the door. → 1 W1230
Above the refrigerator, one cabinet 36 wide, 15 high and 24 deep. → 1 W361524
A corner cabinet for the wall, the diagonal kind, 24 inches. → 1 WDC243012
We would also like a pantry, whatever size you think is best. → ? 1 PB185424 / 1 PB245424
Could you send one sample door first so I can see the white in daylight? → 1 SAMPLE DOOR
Some molding to finish off the top nicely. → ?
Our ceiling is 8 feet high and the window is 42 inches wide. → -
We are not handy, so we need everything to arrive already assembled. → assembled
With kind regards, Margaret and Bill Osterhaus → -

# spreadsheet cells without headers, the count first
2⇥B24 → 2 B24
1⇥B12⇥left of range → 1 B12
1⇥DB30⇥pots → 1 DB30
1⇥SB33⇥window → 1 SB33
1⇥BBC42⇥blind goes right → 1 BBC42-18
4⇥W2136 → 4 W2136
2⇥W3336⇥over sink run → 2 W3336
1⇥WBC2736⇥corner → 1 WBC2736
1⇥W2424⇥over desk → ?
1⇥W3015⇥hood → 1 W3015
0⇥W0936⇥dropped → -
3⇥WF3 36 → 3 WF3 36
1⇥BF6⇥by wall → 1 BF6
2⇥BEP⇥island ends → 2 BEP
5⇥TK8 → 5 TK8
1⇥DB33⇥island → ? 1 DB30 / 1 DB36

# a dictated ramble, voice to text
hi it's me again with the laundry room → -
two thirty inch wall cabinets thirty high → 2 W3030
one twenty seven by thirty wall → 1 W2730
a fifteen by thirty upper to finish the run → 1 W1530
one base cabinet thirty six inches → 1 B36
maybe a twenty four or a twenty seven inch drawer base I haven't measured → ? 1 DB24 / 1 DB27
base end panel one → 1 BEP
scribe molding two sticks → 2 SM8
they can come flat my guy puts them together → RTA

# a tract home builder's office
LOT 15 - PLAN 1880 - BATHS 1 & 2 → -
V3621 2 EA → 2 V3621
VANITY 24 WIDE, 1 EA → ? 1 V2418 / 1 V2421
VSD1221, 2 EA → 2 VSD1221
48" VANITY W/ DRAWERS - 1 EA → 1 VSD4821
BASE FILLER 3" - 4 EA → 4 BF3
ALL UNITS ASSEMBLED → assembled

# a house flipper, always in a hurry
flip on 9th st, cheap white shakers, galley → -
sink 30 base → 1 SB30
30 base x 2 → 2 B30
12 base → 1 B12
drawers 18" (1) → 1 DB18
4 - 30x30 uppers → 4 W3030
upper 18x30 1x → 1 W1830
2x 24 uppers → 2 W2430
12x30 uppers, pair → 2 W1230
30x15 upper, micro goes under it → 1 W3015
corner upper → 1 WDC243012
3 in filler for the bases → 1 BF3
toe kick two → 2 TK8
light rail no thanks → -
closing is 3/15 so need it before → -

# a property manager's e-mail
Good morning Teresa, → -
Below is what we need for apt 4 and apt 7 together. → -
* Base cabinet, 21 inch: 2 → 2 B21
* Base cabinet, 9 inch: 1 → 1 B09
* Sink base, 33 inch: 2 → 2 SB33
* Drawer base, 12 inch: two → 2 DB12
* Wall cabinet 36 x 30: 2 → 2 W3630
* Wall cabinet 21 x 30: 4 → 4 W2130
* Wall cabinet 30 wide: 2 → 2 W3030
* Wall cabinet 9 x 30 (next to the pipe chase in apt 7): 1 → 1 W0930
* Range hood cabinet 30 x 18: 2 → 2 W3018
* Wall fillers 3 x 30: 4 → 4 WF3 30
* Spice pull-out: 1 → ? 1 B09POUT / 1 B12POUT
* Toe kick, 8 ft: 4 → 4 TK8
* Light rail, 8 ft: 3 → 3 LRM8
* Countertops: not needed, we have a vendor → -
Please quote unassembled, maintenance will build them. → RTA

# an installer's handwritten page, lines read from a photo
Island → -
Dr. base 36 - 2 → 2 DB36
B. 24 — 1 back to back → 1 B24
Trash 18 - 1 → 1 B18GC
Base end pnl - 2 → 2 BEP
Isl. end block 3" - 2 → 2 IEB-3
Corner mldg outs. 8' - 4 → 4 OCM8
Base mold. - 3 → 3 SBM2

# spreadsheet with headers, sizes in their own columns
QTY⇥SKU⇥ROOM⇥UNIT PRICE⇥EXT → -
1⇥V3021⇥Hall bath⇥215.00⇥215.00 → 1 V3021
2⇥VSD1521⇥Primary bath⇥240.00⇥480.00 → 2 VSD1521
1⇥VSD4221L⇥Primary bath⇥505.00⇥505.00 → 1 VSD4221L
2⇥W1230⇥Hall bath⇥120.00⇥240.00 → 2 W1230
1⇥WG1230⇥Hall bath⇥88.00⇥88.00 → 1 WG1230
3⇥TK8⇥Both⇥18.00⇥54.00 → 3 TK8
1⇥TOUCH UP⇥Both⇥15.00⇥15.00 → 1 TOUCHUP KIT
⇥⇥⇥Total⇥1,597.00 → -

# a trim carpenter, everything by its size
base 24w x 34.5h x 24d, one → 1 B24
base 33" w/ 2 doors → 1 B33
drawer base 15" wide, 3 drawers, need 2 → 2 DB15
wall 36"w x 36"h → 1 W3636
wall 36"h x 18"w, two of them → 2 W1836
wall cab 12" deep 30" wide 36" high → 1 W3036
wall 27" → 1 W2736
wall 30"w x 21"h x 24"d → 1 W302124
wall end cabinet 12 x 36 → 1 WEC1236
blind corner wall 27 x 36 → 1 WBC2736
base filler 6" → 1 BF6
wall filler 3" x 8' long (96") → 1 WF3 96
skin panel 36" x 96", 2 sheets → 2 SKIN PANEL 3696
skin panel 24 x 96 → 1 SP2496
knee drawer 30" for the desk → 1 FD30
end panel, 1 → ?
scribe molding 8 ft, half a dozen → 6 SM8

# a contractor's office manager, neat and polite
Hello! Please quote the following for the Baxter job: → -
Qty 3 - 18" base → 3 B18
Qty 1 - 36" base (2 doors) → 1 B36
Qty 1 - 36" three-drawer base → 1 DB36
Qty 1 - 36" apron front sink base → 1 FSB36
Qty 2 - 30" x 36" wall → 2 W3036
Qty 2 - 33" x 36" wall → 2 W3336
Qty 1 - 9" wall → 1 W0936
Qty 1 - 27" x 36" microwave wall cabinet → 1 WMC2736
Qty 1 - 36" x 21" x 24" deep wall for above the fridge → 1 W362124
Qty 2 - pull-out trays for the 36" base → 2 ROLL-OUT36
Qty 1 - 12" spice pull-out → 1 B12POUT
Qty 4 - toe kick (8 footers) → 4 TK8
Qty 2 or 3 - 3" base fillers → ? 2 BF3 / 3 BF3
Tax exempt cert on file, terms net 30 → -
Thank you so much!! Denise → -

# a handyman on his phone, thumbs too big
garage stuff → -
4 wall cabs 36x30 → 4 W3630
b36 three → 3 B36
base 24 w doors, 2 → 2 B24
drawr base → ?
base panle for the end 1 → 1 BEP
side pannel 36x96 1 → 1 SIDE PANEL 3696
what do u guys charge to deliver 20 miles → -

# remodeler, texts from the truck
ok and the hall bath → -
30" vanity → 1 V3021
van drawers 15 wide → 1 VSD1521
one bf3 → 1 BF3
scribe 2 pc → 2 SM8
touch up kit → 1 TOUCHUP KIT

# kitchen designer, export from the design program
#⇥User Code⇥Qty⇥W⇥H⇥D⇥Hinge⇥List → -
1⇥W2442 BUTT⇥1⇥24⇥42⇥12⇥N⇥$312.00 → 1 W2442
2⇥W1842⇥2⇥18⇥42⇥12⇥R⇥$518.00 → 2 W1842
3⇥WDC2442⇥1⇥24⇥42⇥12⇥L⇥$401.00 → 1 WDC244212
4⇥W361824⇥1⇥36⇥18⇥24⇥N⇥$287.00 → 1 W361824
5⇥WMC2742⇥1⇥27⇥42⇥12⇥N⇥$366.00 → 1 WMC2742
6⇥B21⇥1⇥21⇥34 1/2⇥24⇥L⇥$274.00 → 1 B21
7⇥DB36⇥2⇥36⇥34 1/2⇥24⇥N⇥$1,176.00 → 2 DB36
8⇥FSB36⇥1⇥36⇥34 1/2⇥24⇥N⇥$422.00 → 1 FSB36
9⇥B12POUT⇥1⇥12⇥34 1/2⇥24⇥N⇥$455.00 → 1 B12POUT
10⇥OVD3396⇥1⇥33⇥96⇥24⇥N⇥$1,088.00 → 1 OVD3396
11⇥PB2454⇥1⇥24⇥54⇥24⇥L⇥$690.00 → 1 PB245424
12⇥PW2442⇥1⇥24⇥42⇥24⇥L⇥$480.00 → 1 PW244224
13⇥BF3⇥3⇥3⇥34 1/2⇥3/4⇥N⇥$81.00 → 3 BF3
14⇥DW24⇥1⇥24⇥34 1/2⇥24⇥N⇥$0.00 → -
15⇥SB39⇥1⇥39⇥34 1/2⇥24⇥N⇥$410.00 → ?
16⇥CM4⇥7⇥96⇥4⇥⇥N⇥$546.00 → 7 CM4
17⇥LRM8⇥5⇥96⇥⇥⇥N⇥$190.00 → 5 LRM8
⇥⇥⇥⇥⇥⇥Subtotal⇥$7,696.00 → -

# installer, texts from the jobsite
Morning. Pls add for unit B, 118 Alder St → -
1 w2130 → 1 W2130
b27 1 → 1 B27
blind wall 27 x 30 → 1 WBC2730
spice pullout → ? 1 B09POUT / 1 B12POUT
fridge panel, two → 2 FRIDGE PANEL 3096
6" wall filler 96 long → 1 WF6 96
base end panel x 2 → 2 BEP
gate code is 4471 → -
w3621 one → 1 W3621

# property manager, apartment turns
Apt 311 (water damage, sink wall only) → -
1 sink base 30in → 1 SB30
1 base 15in, door hinged right → 1 B15
Base 18in qty: 2 → 2 B18
3 drawer base 24 → 1 DB24
Vanity 24" → ? 1 V2418 / 1 V2421
Uppers not needed, they're ok → -

# cabinet dealer, purchase order with prices
PO# 88213   Ship to: store 2 → -
W3030   3 @ 142.50   427.50 → 3 W3030
W0930   1 @ 88.00   88.00 → 1 W0930
W3630   2 @ 161.00   322.00 → 2 W3630
B33   1 @ 231.00   231.00 → 1 B33
DB12   2 @ 244.00   488.00 → 2 DB12
LS36   1 @ 365.00   365.00 → 1 LS36
SB24   1 @ 190.00   190.00 → ?
WF3-30   4 @ 14.00   56.00 → 4 WF3 30
TLR8   5 @ 31.00   155.00 → 5 TLR8
TOUCHUP KIT   1 @ 22.00   22.00 → 1 TOUCHUP KIT
Freight   95.00 → -
Total   2,439.50 → -

# contractor, Spanish and English mixed
para el baño → -
filler de base 3", uno → 1 BF3

# bath remodeler, notes by e-mail
Rental on 5th, all one bath. Tops by others. → -
wall filler 3x30, 1 → 1 WF3 30
36 van w drawers → ? 1 VSD3621L / 1 VSD3621R
V2421 - 1 pc → 1 V2421
12x30 wall for over toilet → 1 W1230
2 van drawer base 21" → 2 VSD2121
toe kick 1 stick → 1 TK8
scribe 1 → 1 SM8
floating shelf 30 → ? 1 BDFF30-B / 1 BDFF30-O / 1 BDFF30-W

# designer, e-mail with places in the room
Revised cabinet list for the Petersons, 3/15 → -
Left of range: B15 hinged left → 1 B15
Right of range: spice pull-out, 12" → 1 B12POUT
Sink wall: 36" farmhouse sink base → 1 FSB36
Corner: 36" super susan → 1 LS36
Island front: three 30" drawer bases → 3 DB30
Island back: (3) B30 → 3 B30
Island ends: 2 decorative door panels 24 x 34½ → 2 DP2434.5
Above fridge: 36 x 21 x 24 deep → 1 W362124
Fridge sides: 2 panels, 30" x 96" → 2 FRIDGE PANEL 3096
Either side of hood: 1 ea. W2142 L & R → 2 W2142
Hood: by others → -
Coffee nook: stemware holder 30" → 1 GH30
Coffee nook uppers: 2 glass doors 18 x 42 → 2 WG1842
Ovens: double oven cabinet → ? 1 OVD3384 / 1 OVD3390 / 1 OVD3396
Beside ovens: pantry base 18 x 54, pantry top 18 x 42 → 1 PB185424, 1 PW184224
Window end: open end shelf, 42" high → 1 WEOS42
Undercabinet: LRM8, 6 lengths → 6 LRM8
Desk: 36" knee drawer → 1 FD36
Desk sides: DB15, one left, one right → 2 DB15

# finish carpenter, trim and panels by text
hey its Ray, trim list for Cooper → -
cm2 - 6 → 6 CM2
crown 4in, 3 → 3 CM4
scribe mold (8) → 8 SM8
4 ocm → 4 OCM8
traditional light rail 5pcs → 5 TLR8
shoe mold 7 → 7 SHOE
toekick 8fters qty 5 → 5 TK8
2 fluted pilasters → 2 FP24-3
half post 1.5", need 2 → 2 HDP-1.5
wall end panel 12x42, both ends so 2 → 2 WEP1242
base end panel 1 → 1 BEP
36x96 skin → 1 SKIN PANEL 3696
1 panel 24 x 34.5 → ? 1 SP2434.5 / 1 DP2434.5
island end block 3" two of em → 2 IEB-3
3x96 wall filler - 1 → 1 WF3 96
dp1236, 2 → 2 DP1236
rosettes 4 → ?
matching paint 1 can → 1 PAINT
ill swing by friday after 2 → -

# kitchen shop, its own shorthand with late changes
Laundry uppers → -
W3030 x2 → 2 W3030
W2430 pr → 2 W2430
Kitchen uppers 42" → -
W12 L x1, R x1 → 2 W1242
W30 → 1 W3042
W1842 w/ glass → ?
W3642-2D → 1 W3642
W2142 removed → -
W2442 changed to W2742 → 1 W2742
Lowers → -
B18 1-L 1-R → 2 B18
B24 w/ end panel → ?
SB36, recessed toe kick → 1 SB36
DB15 3 equal drawers → 1 DB15
18" base, right hinge → 1 B18
1 trash, 1 susan 36 → 1 B18GC, 1 LS36
trash pull out 18", 2 bins → 1 B18GC

B30 -2 → 2 B30
W3030 -3 → 3 W3030
BBC36 -1 → 1 BBC36-12

# framer's numbered list without points
1 W3042 → 1 W3042
2 SB36 → 1 SB36
3 DB24 → 1 DB24
4 B18 → 1 B18
5 B18 → 1 B18
6 LS36 → 1 LS36
7 W1842 → 1 W1842
8 W1842 → 1 W1842
9 WDC2442 → 1 WDC244212
10 BF3 → 1 BF3

# remodeler, one e-mail with extras in words
Hi, here is what I need for the Dorsey place → -
B30 + 2 ROT → ? 1 B30, 2 ROLL-OUT30
SB36 and 2 end panels → ? 1 SB36, 2 BEP
2 B24 and a touch up kit → 2 B24, 1 TOUCHUP KIT
DB18 with soft close → 1 DB18
W3036, W3036, W1536 → 2 W3036, 1 W1536
LS36 and the corner filler → ?
W3642 w/ crown → ?
3 W2142 → 3 W2142
Can you get it here by the 20th? → -
Thanks, Greg → -

# designer's export without a header
W3042⇥B⇥30⇥42⇥12 → 1 W3042
W1842⇥L⇥18⇥42⇥12 → 1 W1842
W1842⇥R⇥18⇥42⇥12 → 1 W1842
SB36⇥B⇥36⇥34.5⇥24 → 1 SB36
DB18⇥N⇥18⇥34.5⇥24 → 1 DB18
B15⇥R⇥15⇥34.5⇥24 → 1 B15
LS36⇥L⇥36⇥34.5⇥36 → 1 LS36
W362424⇥B⇥36⇥24⇥24 → 1 W362424

# designer's export, aligned with spaces
Code      Hinge   W    H      D → -
W3042     B       30   42     12 → 1 W3042
W2142     L       21   42     12 → 1 W2142
B24       B       24   34.5   24 → 1 B24
B12       R       12   34.5   24 → 1 B12
SB33      B       33   34.5   24 → 1 SB33
DB30      N       30   34.5   24 → 1 DB30

# other program's comma export
Line,Catalog Code,Qty,Width,Height,Depth,Room → -
1,W3036,2,30,36,12,Kitchen → 2 W3036
2,W1536,1,15,36,12,Kitchen → 1 W1536
3,B27,1,27,34.5,24,Kitchen → 1 B27
4,SB30,1,30,34.5,24,Kitchen → 1 SB30
5,TK8,3,96,4.5,0.25,Kitchen → 3 TK8
6,BF3,11,3,34.5,0.75,Kitchen → 11 BF3

# measures again, and names by its digits or its like what changes
W2436 1 → ? 1 W2436
W1236 2 → ? 2 W1236
W3030 3 → ? 3 W3030
sink base 36 → ? 1 SB36
LS36 1 → 1 LS36
the 2436 is a 2736 → ? 1 W2736
only need one of the 1236 → ?
make the 3030s 4 → ?
It's a farmhouse sink, so we need the farm sink cabinet → ? 1 FSB36

# up and down for wall and base
2 cabinet of up 24x36 → 2 W2436
up cabinet 30*36 - 1 pcs → 1 W3036
1 wall for up of microwave 30 x 18 → 1 W3018
1 wall for corner diagonal 24x30 → 1 WDC243012
2 cabinet of down 30 → 2 B30
filler for down 3 inch - 2 pcs → 2 BF3

# a label for each field, in any order and any form
Line 1 → -
Qty: 2 → -
Item: W1830 hinge right → 2 W1830
Line 2 → -
Qty: 1 → -
Item: Toe kick 8 ft → 1 TK8

Name: Pat Lindgren | Room: Kitchen → -
Type: Wall | Width: 30 | Height: 18 | Qty: 2 | Hinge: → 2 W3018
Type: Sink base | Width: 36 | Height: 34.5 | Qty: 1 | Hinge: n/a → 1 SB36

Width: 30 → -
Height: 36 → -
Type: Wall → 2 W3036
Quantity: 2 → -
Width: 24 → -
Height: 34.5 → -
Type: Base → 3 B24
Quantity: 3 → -

Cab #1 → -
Quantity: 1 → -
Model: B30 → 1 B30
Notes: add 2 roll out trays → ? 2 ROLL-OUT30
Cab #2 → -
Quantity: 1 → -
Model: SB36 → 1 SB36
Notes: none → -

- Item: W3030 → 2 W3030
- Qty: 2 → -
- Item: DB18 → 1 DB18
- Qty: 1 → -

Cabinet - W3036 → 2 W3036
Swing - both → -
Qty - 2 → -

# cards from a web form
Code: W3036 → 1 W3036
Size: 30 x 36 x 12 → -
Qty: 1 → -

Code: DB24 → 2 DB24
Size: 24 x 34.5 x 24 → -
Qty: 2 → -

Cabinet: B30 → 3 B30
Hinge: both → -
Quantity: 3 → -

Item: SB36 → 1 SB36
Width: 36 → -
Finish: White → -
Quantity: 1 → -

# painter and handyman, asks and tells
Which way should the W1830 open? → -
1 gal ceiling paint → ?
B36 blind corner → ?
B12 end shelf → ?
V3621 drawers left → ? 1 VSD3621L
two rolls of tape → ?
B21 → 1 B21
hinges for the B21 → ?
4 knobs → ?
sb33 please → 1 SB33
box of screws → -

# builder, identical units
Building 7, garden apartments → -
Per unit: → -
B24 → ? 4 B24
SB30 → ? 4 SB30
W3030 → ? 4 W3030
W1530 → ? 4 W1530
4 identical units, please quote all 4 → -

# kitchen for a rental, order form mostly blank
Item⇥Qty → -
B12⇥ → -
B15⇥2 → 2 B15
B18⇥ → -
B21⇥ → -
B24⇥1 → 1 B24
B27⇥ → -
B30⇥ → -
B36⇥ → -
SB36⇥1 → 1 SB36
DB18⇥ → -

# builder, quantities by floor
Code, 1st, 2nd, 3rd, Total → -
B24, 2, 2, 1, 5 → 5 B24
B30, 1, 1, 1, 3 → 3 B30
SB36, 1, 1, 1, 3 → 3 SB36
W3036, 2, 2, 2, 6 → 6 W3036

# installer with plan tags
B1 - W3030 → 1 W3030
B2 - W1830 → 1 W1830
B3 - DB18 → 1 DB18
B4 - SB36 → 1 SB36
B5 - B24 → 1 B24

# numbered without a space
1.B30 → 1 B30
2.B24 → 1 B24
3.SB36 → 1 SB36
4.W3036 → 1 W3036
5.W3036 → 1 W3036
6.DB15 → 1 DB15

# Spanish-speaking crew
Buenos dias, necesito estos gabinetes → -
dos gabinetes de base de 24 → 2 B24
un gabinete de fregadero de 36 → 1 SB36
tres de pared 30x36 → 3 W3036
un gabinete de cajones de 18 → 1 DB18
una esquina de 36 → ?
B15 dos piezas → 2 B15
W1836 izquierda → 1 W1836
moldura corona 4 piezas → ? 4 CM2 / 4 CM4
gracias → -

# changing their mind
2 W3030 → ?
no wait, the 36 high, W3036 → ?
1 B24 → 1 B24
SB36 → 1 SB36
DB18 x2 → ?
sorry only one of the DB18 → ?

# paper list, count at the end
W24 36 x2 → 2 W2436
W30 36 x1 → 1 W3036
W36 18 x1 → 1 W3618
B 30 x2 → 2 B30
B 18 x1 → 1 B18
S B 36 x1 → 1 SB36
D B 24 x1 → 1 DB24

# descriptions, half price list
Pantry 18x54, 1 door, 4 shelves → 1 PB185424
Wall 30x36, 2 doors, 2 shelves → 1 W3036
Base 24, 1 drawer, 2 doors, 1 shelf → 1 B24
Base 36, 4 shelves → 1 B36
Drawer base 30, 3 drawers → 1 DB30
Wall 18x36, 1 door, 3 shelves → 1 W1836
Sink base 33, 2 doors, no shelf → 1 SB33

# text from a plumber
hey i need a sink base 30 inch → 1 SB30
also vanity 24 by 21 → 1 V2421
2 fillers 3 inch for base → 2 BF3
and a drawer base 12 → 1 DB12
when can i pick up → -

# running numbers with a dash
01 - B36 → 1 B36
02 - SB36 → 1 SB36
03 - DB18 → 1 DB18
04 - B12 → 1 B12
05 - W3630 → 1 W3630
06 - W3030 → 1 W3030

# codes with hands and notes
W1836L → 1 W1836
W1836R → 1 W1836
B15L - next to stove → 1 B15
B15R - next to fridge → 1 B15
DB24 3 drawer → 1 DB24
SB36 false front → 1 SB36
B24 full height door → 1 B24
W3624 24" deep → 1 W362424
BBC36 pull left → 1 BBC36-12
W3036 glass doors → ?
B18 trash pullout → 1 B18GC
B30 w/ 2 rollouts → ? 1 B30, 2 ROLL-OUT30

# a mixed list with a second thing each time
2 B30, 1 B15 → 2 B30, 1 B15
SB36 plus a sink grid → ?
W3036 and a W1536 → 1 W3036, 1 W1536
DB18 & matching panel → ?
B24 and knobs → ?
2 W3042 and 1 W1842 → 2 W3042, 1 W1842
BEP x2, TK8 x3 → 2 BEP, 3 TK8
B36 with rollout trays → ? 1 B36, 1 ROLL-OUT36
W2442 and light rail → 1 W2442, 1 LRM8

# totals and counts for whole list
Same as last time for 3 houses: → -
B30 x 2 → 2 B30
W3030 x 2 → 2 W3030
SB36 → 1 SB36

# colon lists
1: W3036 → 1 W3036
2: W3036 → 1 W3036
3: B30 → 1 B30
4: B30 → 1 B30
5: SB36 → 1 SB36

# quick text, all in one
need b24 b30 sb36 and db18 → 1 B24, 1 B30, 1 SB36, 1 DB18
w3036 x2 w1836 x1 → 2 W3036, 1 W1836
also 3 tk8 and 1 ocm8 → 3 TK8, 1 OCM8
asap pls → -

# a kitchen with a second thing in each row
B30 with 2 trays and a filler → ?
SB36 + faucet → ?
W3036 (plus crown) → ?
2 W3036 & 1 panel → ? 2 W3036
LS36 w lazy susan hardware → ?
B24 x2 + 1 touch up → 2 B24, 1 TOUCHUP KIT
DB30, DB24, and matching knobs (12) → ? 1 DB30, 1 DB24
3 B18, 2 of them with trash → ?
B18 GC → 1 B18GC
B12 POUT → 1 B12POUT
W3036 6 shelves → 1 W3036
V3021 w/ top → ?

# codes with their doors and shelves
W2436 W/ 2 SHELVES → 1 W2436
B24 2DR 1DWR → 1 B24
SB36 2D → 1 SB36
W3624x24 → 1 W362424
OVD3396 double oven → 1 OVD3396
PB185424 pantry → 1 PB185424
ROLL-OUT24 x 4 → 4 ROLL-OUT24
BBC42-18 → 1 BBC42-18
6 pcs SM8 scribe molding → 6 SM8
crown CM4 x 5 → 5 CM4

# a builder of many alike
We have 4 identical units → -
B24 → ?
SB36 → ?

Multiply everything by 3 → -
B24 → ? 3 B24

x 6 apartments → -
B24 → ?

# counts by floor
Item, Floor 1, Floor 2, Floor 3 → -
B24, 2, 2, 1 → 5 B24
SB36, 1, 1, 1 → 3 SB36

# counts by floor, without a header
B24, 2, 2, 1 → ?
SB36, 1, 1, 1 → ?

# order forms
SKU,Qty → -
B24, → -
B27, → -
B30,2 → 2 B30
B33, → -

Code     Qty → -
B24       → -
B27       → -
B30      2 → 2 B30
B33       → -

# numbered, with counts
1 W3042 x2 → 2 W3042
2 SB36 x1 → 1 SB36
3 DB24 x2 → 2 DB24

# counts that run by chance
1 SB36 → 1 SB36
2 B24 → 2 B24
1 LS36 → 1 LS36
2 W3036 → 2 W3036
3 W1836 → 3 W1836
4 TK8 → 4 TK8

# somebody who thinks while writing
2 W3030 → 2 W3030
3 B24 → ?
scratch that, 2 B24 → ?
SB36 → ?
actually SB33 → ?
B18, no wait B15 → 1 B15
B30 x2... make it 3 → 3 B30

# what is there, on its way or asked about
B30 - have it → -
SB36 on order → ?
W3036 back ordered → ?
drop the B24 → -
return 2 B24 → ?
B12 only if in stock → ?
W3642 damaged, need new door → ?
missing 1 shelf for W3036 → ?
price on B36? → ?
how much is a W3036 → ?
do you stock SB36 → ?
DB18 vs DB21? → ?
hold B24 → ?
B24 broke → ?
skip B21 → -

# complaints and parts
we received a B24 instead of B27 → ?
got 3 W3036, ordered 4 → ?
the B36 came with a scratch → ?
need hinges for W3036 → ?
replacement drawer for DB18 → ?
glass for W3036 → ?
2 doors for B24 → ?
shelf for W1836 → ?

# numbered letter from an engineer
1) Two (2) base cabinets, 24" wide → 2 B24
2) One (1) sink base, 36" wide → 1 SB36
3) Three (3) wall cabinets, 24" wide by 30" high → 3 W2430
4) One (1) drawer base with three drawers, 18" wide → 1 DB18
5) Four (4) lengths of toe kick → 4 TK8
6) One (1) microwave shelf → ?

# rental agency, kits
Kit A (x3): B24, SB30, W3030, W2430 → ?
Kit B (x1): V3021, W2430 → ?

# parts counter
need 2 hinges for a W3036 → ?
one drawer front DB18 → ?
1 touch up kit → 1 TOUCHUP KIT
2 shoe molding → 2 SHOE
crown 2" 5 sticks → 5 CM2
shelf pins → -

# changes by e-mail
Please revise quote 20881: → -
- change both B24 to B27 → ?
- add one more W3036 → 1 W3036
- remove the DB18 → -
- SB36 stays the same → ?
- 5 toe kicks instead of 4 → 5 TK8

# plan labels in a column
Tag⇥Cabinet → -
K1⇥B30 → 1 B30
K2⇥B30 → 1 B30
K3⇥SB36 → 1 SB36
K4⇥W3036 → 1 W3036
K5⇥W3036 → 1 W3036

# carpenter, lengths
light rail 24' → 3 LRM8
crown 4" profile, 32 feet → 4 CM4
toe kick 20' → 3 TK8
scribe 5 pcs 8' → 5 SM8
shoe molding 40 ft → 5 SHOE

# order by picture caption
IMG_2041: W3036 left of window → 1 W3036
IMG_2042: W1836 right of window → 1 W1836
IMG_2043: B24 broken, replace → ?

# price check
SB36 price? → ?
Is the B24 in stock? → ?
Send me 2 DB30 and bill the Carter account → 2 DB30

# tab copy with a blank first column
⇥1⇥W2442⇥WALL 24X42⇥ → 1 W2442
⇥2⇥W1242⇥WALL 12X42⇥ → 2 W1242
⇥1⇥WMC2742⇥MICROWAVE WALL⇥ → 1 WMC2742
⇥3⇥B15⇥BASE 15⇥ → 3 B15

# cabinet refacer, typed on a tablet
Hello, can I get pricing on the following → -
(4) W3036 → 4 W3036
(2) W1536 → 2 W1536
(1) W3618 above the fridge → 1 W3618
(2) B24, one hinged left and one hinged right → 2 B24
(1) SB36 → 1 SB36
(1) LS36 with wood trays → 1 LS36
(3) toe kick → 3 TK8
Also do you carry handles? → -

# foreman's notebook
K1 → -
B36 -1 → 1 B36
B18 -2 → 2 B18
SB33 -1 → ?
W3630 -2 → 2 W3630
W1830 -2 → 2 W1830
K2 same as K1 but no SB33 → ?

# accounting export
Item Code|Item Name|Ordered|Unit Cost|Line Total → -
B30|Base Cabinet 30|3|201.00|603.00 → 3 B30
DB18|Drawer Base 18|1|255.00|255.00 → 1 DB18
W3030|Wall Cabinet 30x30|4|141.00|564.00 → 4 W3030
SM8|Scribe|6|9.00|54.00 → 6 SM8

# retired couple
We need cabinets for our summer kitchen. → -
One 36 inch base cabinet → 1 B36
One 24 inch base cabinet → 1 B24
Two wall cabinets the same widths, 30 inches tall → ?
A sink base, 30 inch → 1 SB30
An end panel for the refrigerator → 1 FRIDGE PANEL 3096
We already have the stove → -

# gc's assistant, quantities in words
two B15 → 2 B15
three W2430 → 3 W2430
one SB36 → 1 SB36
a pair of W1230 → 2 W1230
half a dozen SM8 → 6 SM8
one BBC36 blind right → 1 BBC36-12

# online cart pasted
W3036 - Shaker White Wall Cabinet → 2 W3036
Qty: 2 → -
$358.00 → -

SB36 - Shaker White Sink Base → 1 SB36
Qty: 1 → -
$231.00 → -

# plan with elevations
Elevation A: W1830, W3018, W1830 → 2 W1830, 1 W3018
Elevation B: W3630, W2430 → 1 W3630, 1 W2430
Base run A: B18, range, B18 → 2 B18
Base run B: SB36, DW, DB18 → 1 SB36, 1 DB18

# supplier comparing
Yours: B30, theirs: B30B → ?
Match this: W3036 $149 x 3 → 3 W3036
B24 - can you beat $180? → ?
2 DB24 → 2 DB24

# electrician doing his own house
base 30 x1, base 12 x2 → 1 B30, 2 B12
wall 30x42 x3 → 3 W3042
wall 12x42 x2 → 2 W1242
pantry 24 wide 54 base part → 1 PB245424
pantry 24 top part 42 → 1 PW244224
crown, probably 5 → ?
under cabinet lights → -

# warehouse pick list
LOC⇥SKU⇥DESC⇥REQ⇥PICKED → -
A-12⇥B21⇥BASE 21⇥2⇥0 → 2 B21
A-14⇥B33⇥BASE 33⇥1⇥0 → 1 B33
C-02⇥W2736⇥WALL 27X36⇥2⇥0 → 2 W2736
C-09⇥WF3 36⇥WALL FILLER⇥3⇥0 → 3 WF3 36

# texts with typos
nede 2 b24 → 2 B24
sink baes 36 → 1 SB36
wal cabnet 30x36 x2 → 2 W3036
draws base 18 → 1 DB18
filer 3in base → 1 BF3

# office kitchenette
One run, 9 feet: → -
- B36 → 1 B36
- SB36 → 1 SB36
- B36 → 1 B36
Uppers over it: → -
- W3630 x 3 → 3 W3630
Fillers as required → ?
Delivery to loading dock B → -

# remodeler with options
Option 1: → -
B30 → ?
DB24 → ?
Option 2: → -
B33 → ?
DB21 → ?

# quick counts after a slash
b24/2 b30/1 → 2 B24, 1 B30
w2436/3 → 3 W2436
ls33/1 → 1 LS33
bep/2 → 2 BEP

# hand list with inch marks and w/h
30"w x 30"h wall (2) → 2 W3030
24"w base (1) → 1 B24
33"w sink base (1) → 1 SB33
3"w x 30"h filler (2) → 2 WF3 30
96" toe kick (3) → 3 TK8

# e-mail with questions inside
Do I need fillers next to the fridge? → -
If so add one 3" base filler. → ?
I'll take 2 W2142. → 2 W2142
And a B21 under each. → ?
Is the LS36 soft close? → ?

# install company order
Job: Ramirez → -
PO: 1187 → -
Cabs: → -
B27 qty 2 hinge L/R → 2 B27
FSB36 qty 1 → 1 FSB36
W2736 qty 2 → 2 W2736
WDC2436 qty 1 → 1 WDC243612
OCM8 qty 2 → 2 OCM8
Pick up Friday → -

# sheet with the floor in front
1st floor⇥B30⇥2 → 2 B30
1st floor⇥W3030⇥2 → 2 W3030
2nd floor⇥V3021⇥1 → 1 V3021
2nd floor⇥VSD1521⇥1 → 1 VSD1521

# talkative plumber
ok so B36 x1 for the peninsula → 1 B36
SB36 but make sure its the one with doors not drawers → 1 SB36
W3024 over the fridge not the deep one → 1 W3024
DB12 if you have it otherwise DB15 → ?
thats all boss → -

# school maintenance, formal
Please provide a quotation for the following items: → -
Item 1: Base cabinets, 36", quantity 4 → 4 B36
Item 2: Sink base cabinet, 33", quantity 1 → 1 SB33
Item 3: Wall cabinets, 36" x 30", quantity 4 → 4 W3630
Item 4: Stainless steel countertop, 12 ft → ?
Item 5: Toe kick, quantity 3 → 3 TK8
All items to be white. → -

# text thread with a helper
yo what do we still need for 12B → -
b18 → 1 B18
2 w1830 → 2 W1830
and the corner thing 36 → ?
lol ok also bf6 → 1 BF6
did you get the sb30 yet? → ?

# 3 column notes
SB36 | 1 | under window → 1 SB36
B15 | 2 | sides of range → 2 B15
W3015 | 1 | over range → 1 W3015
W1530 | 2 | sides of hood → 2 W1530
TK8 | 3 | → 3 TK8

# builder's allowance sheet
CABINETS⇥QTY⇥ALLOWANCE → -
DB30⇥2⇥$600 → 2 DB30
B12⇥1⇥$150 → 1 B12
W3642⇥2⇥$450 → 2 W3642
WBC2742⇥1⇥$260 → 1 WBC2742
TOTAL⇥6⇥$1,460 → -

# grandson writing for his grandmother
She wants the same as her neighbor but in white. → -
one sink base 36 → 1 SB36
two drawer bases 15 → 2 DB15
four uppers 24x36 → 4 W2436
she also asked about a spice rack → ?
no lazy susan please → -

# designer's revision
Rev 2 changes: → -
W3036 x 2 becomes W3042 x 2 → 2 W3042
DB24 stays → ?
Add BEP x 2 → 2 BEP
Delete WF3 36 → -

# shorthand shop talk
1-SB36 2-B18 1-DB24 → 1 SB36, 2 B18, 1 DB24
3-W3036 2-W1836 → 3 W3036, 2 W1836
1-BBC36 → 1 BBC36-12
4-SM8 2-OCM8 → 4 SM8, 2 OCM8

# cottage owner, sizes first
36 x 34.5 x 24 base → 1 B36
30 x 34.5 x 24 sink base → 1 SB30
30 x 30 x 12 wall, 3 of them → 3 W3030
15 x 30 x 12 wall → 1 W1530
3 x 30 filler for the wall → 1 WF3 30

# forwarded invoice from another shop
Qty  Description                       Price → -
2    Shaker Base 18                    $180 → 2 B18
1    Shaker Sink Base 36               $240 → 1 SB36
3    Shaker Wall 30 x 36               $170 → 3 W3036
1    Shaker Lazy Susan 36              $390 → 1 LS36
1    Delivery                          $99 → -

# voice memo
alright so I measured and I need one base cabinet twenty four inches → 1 B24
one drawer base twenty four inches → 1 DB24
and three wall cabinets twenty four by thirty six → 3 W2436
scratch the drawer base make it thirty → ?
and like five or six toe kicks → ?

# bullets with trailing counts
• B30 … 2 → 2 B30
• B36 … 1 → 1 B36
• W3030 … 2 → 2 W3030
• W3630 … 1 → 1 W3630

# accessibility contractor
V3021 without doors → ?
SB36 ADA height → ?
W3030 mounted at 48" → 1 W3030
B24 with pull-out shelf → ?
VSD1821 → 1 VSD1821

# rows with a PO line number at the end
B27 x 2 (line 10) → 2 B27
B33 x 1 (line 20) → 1 B33
W2730 x 2 (line 30) → 2 W2730
W3330 x 1 (line 40) → 1 W3330

# two units
Unit A needs 2 B24 and 1 SB30 → 2 B24, 1 SB30
Unit B needs the same → ?
Both units: 2 TK8 each → ?

# summer job
Cabinet #1 - 24" base → 1 B24
Cabinet #2 - 36" sink base → 1 SB36
Cabinet #3 - 18" drawer base → 1 DB18
Cabinet #4 - 30x36 upper → 1 W3036
Cabinet #5 - 18x36 upper → 1 W1836

# small remodel with leftovers
We have a B24 left from last time, so only need 1 more B24 → ?
SB36 → 1 SB36
use the old W3030 → ?
LS33 instead of BBC36 → 1 LS33
LRM8 (2 pieces) → 2 LRM8

# typed in capitals
NEED THE FOLLOWING ASAP → -
B21 (3) → 3 B21
FSB36 (1) → 1 FSB36
MDB30 (1) → 1 MDB30
OVD3390 (1) → 1 OVD3390
W302424 (1) → 1 W302424
CALL WHEN READY 555-0100 → -

# real estate flipper, links and prices
W3036 $189 x2 → 2 W3036
B30 $219 → 1 B30
SB30 $209 each, need 1 → 1 SB30
DB18 (saw it for $260) → ?
paint to match, 1 → 1 PAINT

# kitchen for a food truck
2 wall cabinets 24 wide, shortest you have → ?
1 base 24 no toe kick → 1 B24
1 filler → ?
magnets for the doors → -

# notes app with ticks, those ticked are wanted
[x] B30 → 1 B30
[x] SB33 → 1 SB33
[ ] B36 → ?
[x] W3036 x2 → 2 W3036

# a form with a question for each row
Item⇥Size⇥Need?⇥Qty → -
Base⇥24⇥Y⇥2 → 2 B24
Base⇥30⇥N⇥1 → ?
Sink base⇥36⇥Y⇥1 → 1 SB36

# a change order
+ 2 W1836 → 2 W1836
- 1 B24 → ?

# an e-mail answered between its lines
> 2 x B30 ... $428 → ?
make it 3 please → ?
> 1 x SB36 ... $229 → ?
ok → -

# an estimator's takeoff, several types of apartments
Item⇥per unit⇥per unit⇥TOTAL → -
B18⇥1⇥2⇥16 → 16 B18
SB30⇥1⇥0⇥10 → 10 SB30
W1830⇥2⇥2⇥24 → 24 W1830

# a count for the whole list
10 identical apartments, counts are for one → -
Base 24: 1 → ? 10 B24
2 touch up kits for the whole building → ? 2 TOUCHUP KIT

B24 → ?
W2436 → ?
two of each → -

# somebody who sends first and thinks afterwards
B24 - 4 → ?
W2136 - 1 → ?
SB36 - 1 → 1 SB36
sorry only 3 of the B24 → ?
the W2136 should be a W2436, measured wrong → ?

# another with changes
2 B18 → 2 B18
2 W1242 → ?
W1242s out, both → ?

# two cabinets and a sum of inches
B18 = 18 → 1 B18
SB36 = 54 → ?

# a clerk with ditto marks
2  Base cabinet  18" → 2 B18
1   "     "      27" → 1 B27

# a schedule with slashes
MARK / TYPE / SIZE / COUNT → -
C-1 / Base / 24" / 4 → 4 B24
C-2 / Sink base / 36" / 1 → 1 SB36

# an old program's print, with a narrow gap
QTY CODE        DESCRIPTION → -
  2 B12         BASE CAB 1 DR 1 DRW → 2 B12
  1 LS36        LAZY SUSAN → 1 LS36

# widths first
30b 2 → 2 B30
36sb 1 → 1 SB36
3030w 2 → 2 W3030

# who wants it, before a colon
Ruth A.: base 30 (1) → 1 B30
Choir: wall 30x42 (3) → 3 W3042
Last month: B24 x2 → ?

# a letter in another alphabet
две B24 → ?

# boxes on a drawing, and their inches
Wall A: B18+SB36+DW+B24 = 102 → 1 B18, 1 SB36, 1 B24

# a spreadsheet whose other numbers nobody explains
TK8⇥5⇥2 → ?
SM8⇥10⇥1 → ?

# dictated, with what is meant by sound
too B24 → ?
for toe kicks → ?
DB24-3 → ?

# one word too many
W3624 deep → ?
B36 to B39 → ?
W3030 over washer and another over dryer → ?
W1230 W1530 2 → ?
6 ft of B36 → ?
Item: TK8 Qty: 4 Hinge: n/a → 4 TK8

# French, Portuguese and Polish for a start
2 armoires du bas 24 po → 2 B24
1x gaveteiro 24 → 1 DB24
B18 - 2 szt → 2 B18
todo armado por favor → assembled

# a cart whose counts stand below, and strokes for a count
B18 Base Cabinet 18" → 3 B18
Qty: 3 Remove → -

B30 ||| → 3 B30
B24 II → 2 B24

# an owner of six
There are 6 apartments, all the same, please quote all six → -
B24 - 1 → ? 6 B24

# a yard's order form
W0930 ____ → -
W1230 __2_ → 2 W1230
W1530 ____ → -
B24 __1_ → 1 B24
Ordered by: Kim    Date: 3/14 → -

# counts by floor, typed off a plan
CODE⇥1ST FL⇥2ND FL⇥3RD FL⇥TOTAL → -
W3030⇥4⇥4⇥2⇥10 → 10 W3030
B12⇥2⇥-⇥1⇥3 → 3 B12
TK8⇥5⇥5⇥3⇥13 → 13 TK8

# insurance adjuster, with reasons
B18, swollen from the leak, replace (2) → 2 B18
3 W3030 like the other guy quoted → 3 W3030
one 30 wide 21 deep vanity, the tenant's is shot → 1 V3021
2 B24 and knobs → ?
WER2436 easy reach wall, 1 → ?

# wall by wall
STOVE WALL → -
W3612 above the fridge, 24 deep → 1 W361224
WALL CABINETS (W x H x D) → -
30 x 42 x 12, qty 2 → 2 W3042
BASE CABINETS, all 34.5 high → -
27 wide, qty 2 → 2 B27

# two who talk it over
[3/11/25, 7:16:25 AM] Jen: 2 B30 → ?
[3/11/25, 7:17:03 AM] Marco: 2? theres only 1 spot → -
[3/11/25, 7:19:12 AM] Jen: we have someone to assemble → RTA

# an investor with four identical apartments who lists one of them
I have 4 identical apartments. This list is for ONE, please quote all 4 in one total. → -
SB30 - 1 → ? 4 SB30
W3030 - 2 → ? 8 W3030

# a homeowner's paste from another store's cart, every cell on its own line
30 in. Base Cabinet → 2 B30
White Shaker → -
Qty 2 → -
$418.00 → -
36 in. Sink Base Cabinet → 1 SB36
White Shaker → -
Qty 1 → -

# a contractor's wife who sends his list and then hints
W1830 qty 3 → ?
DB18 qty 1 → ?
OK he just called. Instead of the DB18 he wants a DB21. → ?
And only 2 of the W1830. → ?

# a remodeling office that forwards what its boss wrote
> (2) B33 → 2 B33
> (1) B15 → 1 B15
> (1) SB33 → 1 SB33
> (2) W3330 → 2 W3330
W2742 -- 1 ea -- hinge n/a → 1 W2742
B21 ..... qty: ___ → ?

# a plumber's wife who types his list and then what he shouts
2 B24 → ?
1 SB36 → ?
1 B15 → ?
3 W3030 → 3 W3030
4 toe kick → 4 TK8
he says one B24 is enough → ?
and the 15 base is out → ?
the sink base should be a 33 → ?

# an installer who numbered his list and measured again
1) W3336 → ?
2) W1236 x2 → ?
3) BF3 x1 → 1 BF3
went back there with the tape → -
line 1 same thing, 30 → ?
one of the 12 wide ones has to be a 15 → ?

# a duplex, spoken
it's two kitchens exactly the same so double everything I say → -
one thirty six inch sink base → ? 2 SB36
two eighteen inch bases → ? 4 B18
uppers are thirty six tall → -
i need two thirty inch uppers → ? 4 W3036
a fifteen and a twelve → ?

# a son who goes along his mother's walls
Left of the stove a 15 base and above it a 15x36. → ?
In the corner the 36 lazy susan and the diagonal wall cabinet above it, also 36 high. → ?
And toe kick for all of it. → ?
I need already mounted → assembled

# a bath remodeler's app, two lines for each vanity
Model V3021 / Vanity sink 30 → 2 V3021
Qty 2 / Room hall bath + guest / Finish white → -
Model VSD3621R / Vanity 36 drawers right → 1 VSD3621R
Qty 1 / Room master / Finish white → -

# a drawing program's export, with every size and no header
1⇥W1536⇥15⇥36⇥12⇥L⇥1 → 1 W1536
2⇥W3624⇥36⇥24⇥24⇥⇥2 → 2 W362424
3⇥B30⇥30⇥34.5⇥24⇥⇥1 → 1 B30
4⇥B21⇥21⇥34.5⇥24⇥R⇥1 → 1 B21

# a remodeler's list with how far he is
B36 | 1 | need → 1 B36
SB36 | 1 | need → 1 SB36
W1536 | 1 | have → -

# a couple who don't know the names of things
a 24" base cabinet with two pull-out trays inside → ?
And something to hide the side of the fridge? → ?
also 20 black pulls if you carry them → ?
magic rack 2 → ?

# a customer who looks his list over
3 W3036 → ?
1 DB18 → 1 DB18
2 B24 → ?
1 SB36 → 1 SB36
make the uppers 42 → ?
one less B24 → ?

# a customer who doubts all of it
2 B24 → ?
1 SB36 → ?
the last two lines are wrong → ?

# a builder with two of the same
2 B24 → ? 4 B24
1 SB36 → ? 2 SB36
we need this twice → -

# a homeowner who goes up the wall
a 30 base and a 30x30 over it → ?
W3030 and 2430 → 1 W3030, 1 W2430
Next to the stove there should be a 12 inch spice pull-out. → 1 B12POUT

# homeowner, whole cart of an RTA web shop, title, code, price and count in rows of their own
Your Cart → -
Shaker White Base Cabinet 24" → -
SKU: B24 → 2 B24
$214.50 → -
Qty: 2 → -
Remove → -
Shaker White Sink Base 36" → -
SKU: SB36 → 1 SB36
$268.00 → -
Qty: 1 → -
Remove → -
Shaker White Wall Cabinet 30" x 36" → -
SKU: W3036 → 3 W3036
$231.75 → -
Qty: 3 → -
Remove → -
Subtotal: $1,392.25 → -
Continue Shopping → -

# retired man, cart of a big home store, counts below, in inches W x D x H
Hi, can you beat this? This is what the big store wants → -
Hampton Bay → -
Shaker 24 in. W x 24 in. D x 34.5 in. H Assembled Base Kitchen Cabinet in Satin White → 2 B24
Model# KB24-SSW → -
2 → -
$458.00 → -
Hampton Bay → -
Shaker 36 in. W x 24 in. D x 34.5 in. H Assembled Sink Base Kitchen Cabinet in Satin White → 1 SB36
Model# KSB36-SSW → -
1 → -
$279.00 → -
Hampton Bay → -
Shaker 30 in. W x 12 in. D x 30 in. H Assembled Wall Kitchen Cabinet in Satin White → 2 W3030
Model# KW3030-SSW → -
2 → -
$398.00 → -
Free delivery on orders over $45 → -

# remodeler on a phone, two spreadsheet columns pasted one after the other
Cabinets for Dale's kitchen → -
Item → -
W3036 → 2 W3036
W2436 → 1 W2436
W1536 → 2 W1536
B24 → 3 B24
DB15 → 1 DB15
SB36 → 1 SB36
Qty → -
2 → -
1 → -
2 → -
3 → -
1 → -
1 → -

# apartment builder, spreadsheet with unit types and the number of units in the titles
Maple Court Apartments, 1180 Maple Ct → -
UNIT TYPE A - 1 BR (x4) → -
W3030⇥2 → ? 8 W3030
W3015⇥1 → ? 4 W3015
B24⇥1 → ? 4 B24
SB30⇥1 → ? 4 SB30
DB15⇥1 → ? 4 DB15
UNIT TYPE B - 2 BR (x2) → -
W3630⇥2 → ? 4 W3630
B36⇥1 → ? 2 B36
SB36⇥1 → ? 2 SB36
LS36⇥1 → ? 2 LS36

# property manager, pasted out of a spreadsheet, count for all kitchens on top
Good morning, please quote for our renovation at Lakeview → -
3 kitchens, each: → -
2⇥Base cabinet 24" → ? 6 B24
1⇥Sink base 36" → ? 3 SB36
1⇥Drawer base 18" → ? 3 DB18
3⇥Wall cabinet 30x30 → ? 9 W3030
1⇥Wall cabinet 30x15 over range → ? 3 W3015
Need by Feb 15 if possible → -
Thanks, Carol 555-0142 → -

# man at a web shop's checkout page, count above each title
Order summary → -
2 → -
Wall Cabinet 24" x 30" → 2 W2430
Color: Dove Gray → -
$318.00 → -
1 → -
Sink Base Cabinet 30" → 1 SB30
Color: Dove Gray → -
$239.00 → -
3 → -
Base Cabinet 21" → 3 B21
Color: Dove Gray → -
$594.00 → -
1 → -
Base End Panel → 1 BEP
Color: Dove Gray → -
$61.00 → -
Discount code or gift card → -

# woman, wish list of a web shop with her own remarks under the items
My Wishlist (5) → -
Base Cabinet 36 inch B36 → 2 B36
need 2 of these → -
Drawer Base Cabinet 30 inch DB30 → 1 DB30
just one → -
Wall Cabinet 36x42 W3642 → 2 W3642
2 of them, left and right of the hood → -
Floating Shelf 36 → ?
Corner Sink Base 42 inch SBA42 → 1 SBA42
Share this list → -

# purchasing clerk, order acknowledgment copied cell by cell with line numbers
Line → -
Item No. → -
Qty Ord → -
Unit → -
1 → -
W3636 → 2 W3636
2 → -
EA → -
2 → -
WBC2736 → 1 WBC2736
1 → -
EA → -
3 → -
B33 → 3 B33
3 → -
EA → -
4 → -
SP2434.5 → 2 SP2434.5
2 → -
EA → -
Ship via: our truck → -

# son's phone note for his mother's kitchen, counts on the line below
Moms kitchen → -
Base 30 → 2 B30
x2 → -
Base 15 → 1 B15
x1 → -
Sink base 36 → 1 SB36
x1 → -
Wall 30x30 → 3 W3030
x3 → -
Wall 15x30 → 2 W1530
x2 → -
Toe kick → 2 TK8
x2 → -
ask about delivery → -

# handyman texting, counts in remarks after the item
hey man got a sec to price this → -
B27 → 2 B27
need two of those → -
SB36 → 1 SB36
W2730 → 3 W2730
3 of them → -
W3015 → 1 W3015
just one → -
BBC42 → 1 BBC42-18
3in base filler → 2 BF3
2 of those too → -
its for the house on Pruitt rd → -

# builder's e-mail, the number of units comes last
Subject: Fourplex on Dunmore → -
SB36 - 1 → ? 4 SB36
B24 - 2 → ? 8 B24
B09 - 1 → ? 4 B09
DB18 - 1 → ? 4 DB18
W2430 - 2 → ? 8 W2430
W3015 - 1 → ? 4 W3015
W3630 - 1 → ? 4 W3630
TK8 - 2 → ? 8 TK8
All of the above x 4 units → -
Call me with questions, Gary 612-555-0170 → -

# old carpenter dictating to his phone, the count on a line before the item
2 → -
base 24 → 2 B24
1 → -
sink base 36 → 1 SB36
1 → -
drawer base 15 → 1 DB15
4 → -
wall 30 by 36 → 4 W3036
2 → -
wall 18 by 36 → 2 W1836
3 → -
base filler 3 inch → 3 BF3
thank you Pete → -

# designer at a studio, PDF report copied cell by cell
Prepared for: M. Okafor → -
Code → -
Description → -
Qty → -
W3042 → 2 W3042
Wall Cabinet 30 x 42 → -
2 → -
W1542 → 1 W1542
Wall Cabinet 15 x 42 → -
1 → -
B30 → 2 B30
Base Cabinet 30 → -
2 → -
FSB36 → 1 FSB36
Farm Sink Base 36 → -
1 → -
WF342 → 3 WF3 42
Wall Filler 3 x 42 → -
3 → -

# young dad, copied the cart and every item came out as one long line
B27 Base Cabinet 27" Gray Shaker $241.00 Qty: 1 Remove → 1 B27
DB36 Drawer Base 36" Gray Shaker $489.00 Qty: 1 Remove → 1 DB36
SB30 Sink Base 30" Gray Shaker $236.00 Qty: 1 Remove → 1 SB30
W2742 Wall Cabinet 27x42 Gray Shaker $229.00 Qty: 2 Remove → 2 W2742
W3024 Wall Cabinet 30x24 Gray Shaker $167.00 Qty: 1 Remove → 1 W3024
B09POUT Spice Pull Out 9" Gray Shaker $265.00 Qty: 1 Remove → 1 B09POUT
BF3 Base Filler 3" Gray Shaker $19.00 Qty: 2 Remove → 2 BF3
TK8 Toe Kick 8' Gray Shaker $16.00 Qty: 3 Remove → 3 TK8
Apply coupon → -
Proceed to checkout → -

# grandmother pasting product names from a website and writing under them
Hello, my grandson showed me how to copy these. → -
Base Cabinet 18" - Antique White → 2 B18
I need two of these → -
Sink Base Cabinet 33" - Antique White → 1 SB33
just one → -
Wall Cabinet 18" x 30" - Antique White → 4 W1830
four of these please → -
Wall Cabinet 33" x 15" - Antique White → ?
one, goes over the stove → -
Thank you, Marjorie → -

# flipper, texts, the same number of everything
hey its Dre, doing the townhouses on 9th → -
need 6 of each → -
b24 → ? 6 B24
sb36 → ? 6 SB36
db18 → ? 6 DB18
w2430 → ? 6 W2430
w3630 → ? 6 W3630
white shaker → -
whats the lead time → -

# interior designer, forwards a PDF's text, count above, then code and title
FYI, see below from the client's old quote → -
Quote 40718 → -
QTY → -
ITEM → -
DESCRIPTION → -
2 → -
B27 → 2 B27
27" Base Cabinet → -
1 → -
FSB36 → 1 FSB36
36" Farm Sink Base Cabinet → -
1 → -
B18GC → 1 B18GC
18" Trash Can Base Cabinet → -
4 → -
W2742 → 4 W2742
27" x 42" Wall Cabinet → -
Page 1 of 1 → -

# installer's measure sheet, writes the count above the cabinet
Job 1186 Osgood → -
2x → -
W3036 → 2 W3036
1x → -
W3624 → 1 W3624
3x → -
DB24 → 3 DB24
1x → -
SB33 → 1 SB33
2x → -
BF3 → 2 BF3
ceiling 96 1/4, soffit comes out → -

# framing sub turned builder, a duplex
duplex on 9th st, need 2 of each: → -
W3030 → ? 2 W3030
W2730 → ? 2 W2730
W3018 → ? 2 W3018
B27 → ? 2 B27
SB30 → ? 2 SB30
DB12 → ? 2 DB12
LS33 → ? 2 LS33
thx, Dale → -

# landlord, cart copied with all its buttons
Shopping Cart → -
Vanity Sink Cabinet 30 x 21 → -
SKU: V3021 → 2 V3021
In Stock → -
2 → -
Remove → -
Vanity with Drawers 15 x 21 → -
SKU: VSD1521 → 1 VSD1521
In Stock → -
1 → -
Remove → -
Toe Kick 8' → -
SKU: TK8 → 2 TK8
In Stock → -
2 → -
Remove → -
Proceed to Checkout → -

# woman texting her salesperson, how many comes in the next text
Hi Mike its Tanya from the Oakmont job → -
ok so i need the 30 inch sink base → 1 SB30
and the 15 inch drawer base → 2 DB15
2 of those → -
18x30 wall → 4 W1830
need 4 → -
30x30 wall → 1 W3030
just one → -
12 inch base → 1 B12
toe kick → 3 TK8
3 pcs → -
thats it for now → -
can u have it by friday?? → -

# church secretary's letter for two kitchenettes
St. Mark's Lutheran Church → -
March 5, 2026 → -
Dear Mr. Hanley, → -
The committee has approved new cabinets for the kitchenettes upstairs and downstairs. We need 2 of each: → -
Sink base, 36" → ? 2 SB36
Base cabinet, 21" → ? 2 B21
Drawer base, 15" → ? 2 DB15
Wall cabinet, 36 x 30 → ? 2 W3630
Wall cabinet, 21 x 30 → ? 2 W2130
The refrigerators will stay where they are. → -
Please mail the quotation to the church office, 55 Church Street. → -
With kind regards, → -
Eleanor Lindqvist, Secretary → -

# remodeler, filled-in order form
ORDER FORM - please print clearly → -
Customer: Tri-County Remodeling   Acct 20417 → -
B09 ____ → -
B12 __1__ → 1 B12
B15 ____ → -
B18 __2__ → 2 B18
B24 __1__ → 1 B24
SB30 ____ → -
SB36 __1__ → 1 SB36
DB18 __1__ → 1 DB18
W1530 __2__ → 2 W1530
W3030 __3__ → 3 W3030
W3630 ____ → -
[X] Assembled   [ ] RTA → assembled
Signature: Tom Breyer → -

# hotel renovation buyer, count in the title
Second floor guest baths (x4) → -
V3021 vanity → ? 4 V3021
VSD1221 drawers → ? 4 VSD1221
3" base filler → ? 4 BF3
Lobby restroom → -
1 V3621 → 1 V3621
1 VSD1521 → 1 VSD1521
Mirrors and faucets by others → -
Attn: Priya, loading dock on 2nd St, nothing before 9 am → -

# big box store order confirmation, model and store numbers on their own rows
Order Confirmation → -
Order # WG88201457 → -
Placed on March 3, 2025 → -
Shaker 30 in. W x 24 in. D x 34.5 in. H Base Kitchen Cabinet in Satin White → 2 B30
Model# KB30-SSW → -
Store SKU# 1002381155 → -
Qty: 2 → -
$219.00 / each → -
Shaker 36 in. W x 24 in. D x 34.5 in. H Sink Base Kitchen Cabinet in Satin White → 1 SB36
Model# KSB36-SSW → -
Store SKU# 1002381190 → -
Qty: 1 → -
$249.00 / each → -
Shaker 18 in. W x 12 in. D x 30 in. H Wall Kitchen Cabinet in Satin White → 4 W1830
Model# KW1830-SSW → -
Store SKU# 1002381204 → -
Qty: 4 → -
$129.00 / each → -
Estimated delivery Mar 18 - Mar 24 → -

# hotel renovation purchaser, vanities for several rooms
Lakeview Inn - guest bath (x4) → -
V3021 → ? 4 V3021
VSD1221 → ? 4 VSD1221
Lakeview Inn - ADA bath (x2) → -
V3621 → ? 2 V3621
Lobby restroom → -
V2421 - 1 → 1 V2421
Faucets supplied by plumber → -

# contractor texting, correcting himself and adding counts afterwards
Morning, Lou here → -
Laundry room for Mrs. Abbott → -
W3036 → 3 W3036
need 3 of that one → -
B24 → 2 B24
2 of these → -
SB30 → 1 SB30
wall filler 3x36 → 2 WF3 36
better give me 2 → -
washer n dryer are there already → -
pickup sat if u can → -

# Remodeler who selected the whole cart page of an RTA web shop and pasted it
Your Cart (6 items) → -
Shaker White 3 Drawer Base 18" → -
SW-DB18 → 2 DB18
Remove → -
2 → -
$518.00 → -
Shaker White Sink Base 36" → -
SW-SB36 → 1 SB36
Remove → -
1 → -
$287.00 → -
Shaker White Wall Cabinet 30"W x 36"H → -
SW-W3036 → 3 W3036
Remove → -
3 → -
$642.00 → -
Subtotal → -
$1,447.00 → -

# Homeowner, PDF quote of another dealer, copied cell by cell
Item → -
Description → -
Qty → -
Unit Price → -
W2442 → 2 W2442
Wall Cabinet 24x42 → -
2 → -
$231.00 → -
W3642 → 1 W3642
Wall Cabinet 36x42 → -
1 → -
$305.00 → -
B24 → 3 B24
Base Cabinet 24 → -
3 → -
$219.00 → -
LS36 → 1 LS36
Lazy Susan Base 36 → -
1 → -
$398.00 → -
FRIDGE PANEL 3096 → 2 FRIDGE PANEL 3096
Fridge Panel 30x96 → -
2 → -
$142.00 → -

# motel owner's letter
To whom it may concern, → -
Guest room bathrooms (x4) → -
V3021 → ? 4 V3021
VSD1221 → ? 4 VSD1221
BF3 → ? 4 BF3
Lobby restrooms (x2) → -
V3621 → ? 2 V3621
VSD1821 → ? 2 VSD1821
We have our own plumber and tops. → -
Sincerely, R. Patel, Sunset Motor Lodge → -

# house flipper's e-mail, sizes under headings
Next one is 77 Dunmore. Same deal as last time → -
Uppers (all 42" high) → -
30" - 2 → 2 W3042
24" - 1 → 1 W2442
15" - 2 → 2 W1542
Bases → -
36" sink - 1 → 1 SB36
24" - 2 → 2 B24
12" - 1 → 1 B12
18" drawers - 1 → 1 DB18
Trim → -
crown - 4 → ? 4 CM2
toe kick - 4 → 4 TK8
Close on the 14th so no rush → -

# Designer with letters on the drawing and the counts listed below
Hendricks residence, plan rev 3 → -
A = W3030 → 4 W3030
B = W1530 → 2 W1530
C = W3015 above micro → 1 W3015
D = B30 → 3 B30
E = DB15 → 1 DB15
F = SB33 → 1 SB33
G = BBC42 → 1 BBC42-18
Quantities → -
A - 4 → -
B - 2 → -
C - 1 → -
D - 3 → -
E - 1 → -
F - 1 → -
G - 1 → -

# homeowner, wish list from a shop with her own remarks
My Wishlist → -
W1236 Wall Cabinet → 2 W1236
^ need 2 of those → -
W3636 Wall Cabinet → 1 W3636
B30 Base Cabinet → 2 B30
two of these as well → -
SB33 Sink Base → 1 SB33
LS33 Lazy Susan Base → 1 LS33
W3012 Wall Cabinet → 1 W3012
that one goes over the fridge → -
Do you have a showroom? → -

# purchasing clerk, purchase order pasted from a PDF
PURCHASE ORDER 7731 → -
Ship To: Kessler Homes, Lot 14, 880 Quarry Rd → -
Line Part No. Description Qty UOM Price Amount → -
10 B24 BASE CABINET 24 2 EA 205.00 410.00 → 2 B24
20 DB12 DRAWER BASE 12 1 EA 219.00 219.00 → 1 DB12
30 SB36 SINK BASE 36 1 EA 248.00 248.00 → 1 SB36
40 W2442 WALL CABINET 24X42 3 EA 189.00 567.00 → 3 W2442
50 WDC244212 DIAG CORNER WALL 1 EA 277.00 277.00 → 1 WDC244212
60 TK8 TOE KICK 8 FT 3 EA 14.00 42.00 → 3 TK8
70 BF3 BASE FILLER 3 2 EA 22.00 44.00 → 2 BF3
Total USD 1,807.00 → -
Terms: Net 30 → -
Authorized by R. Kessler → -

# homeowner with a Google sheet in plain words
what⇥how many⇥where → -
36 inch sink base⇥1⇥under window → 1 SB36
lazy susan⇥1⇥corner → ? 1 LS36
trash can cabinet 18"⇥1⇥next to sink → 1 B18GC
drawer cabinet 24"⇥2⇥island → 2 DB24
base cabnet 30"⇥1⇥island → 1 B30
skinny spice pullout 9"⇥1⇥by the stove → 1 B09POUT
upper cabinets 30 wide 42 tall⇥3⇥stove wall → 3 W3042
upper 15 wide 42 tall⇥2⇥each side of window → 2 W1542
granite countertop⇥1⇥everywhere → ?
crown molding⇥4⇥all around → ?
floating shelf 36"⇥2⇥coffee bar → ?
fridge⇥1⇥already have → -

# homeowner texting, counts sent as an extra text after the item
hey its Marcus from yesterday → -
ok so i need the 30 inch base → 2 B30
x2 → -
36 sink base → 1 SB36
just 1 → -
18 inch drawer base → 1 DB18
and the wall ones 30 wide 42 tall → 3 W3042
3 of those → -
15 wide 42 tall → 2 W1542
2 → -
can u do white shaker → -
touch up kit → 1 TOUCHUP KIT
thx → -

# dealer, fills in a printed order form
Dealer: Halvorsen Kitchens    Date: 2/11 → -
Door: Shaker White → -
[  ] RTA   [X] Assembled → assembled
B12  ____ → -
B15  _1_ → 1 B15
B18  ____ → -
B24  _2_ → 2 B24
SB36  _1_ → 1 SB36
W2430  _2_ → 2 W2430
W3030  _3_ → 3 W3030
W3330  ____ → -
Crown molding  _4_ → ? 4 CM2
Toe kick 8'  _3_ → 3 TK8
Signed: K. Halvorsen → -

# estimator, take-off with dimensions and totals
CASEWORK TAKE-OFF, all quantities are job totals → -
36"W x 34.5"H x 24"D sink base - 12 EA → 12 SB36
24"W x 34.5"H x 24"D base - 24 EA → 24 B24
15"W x 34.5"H x 24"D drawer base - 12 EA → 12 DB15
30"W x 30"H x 12"D wall - 24 EA → 24 W3030
30"W x 15"H x 12"D wall - 12 EA → 12 W3015
toe kick - 240 LF → 30 TK8
cabinet pulls, brushed nickel - 144 EA → ?
Bid due 4/18 2:00 PM → -

# quantities in brackets, and words that change earlier rows
(1) SB36 → 1 SB36
(2) B24 → 2 B24

W3036 → ?
B30 → 1 B30
make the uppers 42 high → ?
Thanks, Karen → -

cuatro B30, toe kick eight feet → 4 B30, 1 TK8
`;
