/**
 * Lists in the format of `PASTED_LISTS`, by customers who also tell where cabinets go, what they already have, and what
 * they no longer want.
 */
export const TOLD_LISTS = `
# contractor who walks the kitchen with his phone
ok start at the door going left → -
2 B24 right next to the door → 2 B24
1 SB36 under the window → 1 SB36
then the dishwasher, leave 24 for that → -
1 B15 between the dishwasher and the stove → 1 B15
1 DB18 other side of the stove → 1 DB18
2 W3036 over the two B24 → 2 W3036
1 W1536 above the DB18 → 1 W1536
1 W3018 over the hood → 1 W3018
they keep the old pantry so nothing there → -
4 toe kick → 4 TK8

# homeowner who has part of a kitchen already
We already have a 36 inch sink base, that one stays. → -
I need one B18 to go next to it. → 1 B18
And one W1836 above the B18. → 1 W1836
There is an old B12 by the fridge that we want to keep → -
1 filler 3 inches wide for the gap beside the B12 → 1 BF3
2 W3036 to match the ones we bought last year → 2 W3036
one end panel for the side you can see from the living room → ? 1 BEP / 1 WEP1236
My husband says we don't need a lazy susan → -

# installer, punch list
W3036 came damaged, send 1 → 1 W3036
1 B21 got wet on site, need another one → 1 B21
door on the W1536 is fine now → -
missing toe kick, 2 pcs → 2 TK8
BF3 cut too short, 1 more → 1 BF3
1 skin 24x96 for back of the island, behind the 2 B36 → 1 SP2496
SB33 is in and looks good → -
the B15 by the range needs to be pulled out, dont send anything → -
1 touch up kit for the scratch on the DB24 → 1 TOUCHUP KIT
scribe 3 → 3 SM8

# designer with numbered drawings
N1 W2430 left of window → 1 W2430
N2 W2430 right of window → 1 W2430
N3 W3015 above range → 1 W3015
N4 W1830 → 1 W1830
N5 WDC243012 corner → 1 WDC243012
N6 B18 below N4 → 1 B18
N7 LS36 in the corner → 1 LS36
N8 DB30 cooktop goes on top → 1 DB30
N9 SB33 centered on window → 1 SB33
N10 panel end of run, next to dishwasher → ? 1 BEP

# property manager, what is there and what is needed
Unit⇥Existing⇥Needed → -
1A⇥B24⇥B30 → 1 B30
1B⇥SB30⇥SB36 → 1 SB36
2A⇥W3030⇥W3036 → 1 W3036
2B⇥B18⇥none → -
3A⇥-⇥DB18 → 1 DB18

# remodeler who changes his mind while he types
3 W3036, no make that 2 → 2 W3036
1 B30... actually B33 fits better → 1 B33
two SB36, sorry one → 1 SB36
forget the lazy susan → -
W2436 x2 wait, let me check → ?
ok yes W2436 x2 → ?
B12 or B15, whatever fits left of the stove → ?
lets do 1 DB24 instead of the B24 → 1 DB24
1 B18GC, the wife wants the trash hidden → 1 B18GC

# old builder on the phone with the office girl typing
he says three B30 along the back wall → 3 B30
one sink base thirty six where the old sink is → 1 SB36
and he wants uppers over all of that, three W3036 → 3 W3036
he has the toe kick already from the last job → -
fridge goes on the end with a W3624 over it, the deep one → 1 W362424
two fridge panels, one each side → 2 FRIDGE PANEL 3096
he says call him if anything is not in stock → -

# homeowner e-mailing after the visit of the salesperson
Thanks for coming by yesterday! → -
Like we said, 2 B36 for the island, back to back. → 2 B36
1 DB30 where you had drawn the B30. → 1 DB30
Please take out the wine rack, it was too expensive. → -
Instead of the W1230 next to the window we want 1 W1530. → 1 W1530
The sink cabinet is the same as on your drawing, SB33. → 1 SB33
And we measured the space over the fridge, it is 15 high, so 1 W361524. → 1 W361524
The island also needs 2 base end panels and 1 skin panel 36x96 for the back. → 2 BEP, 1 SKIN PANEL 3696
Do you know when it could be delivered? → -

# handyman, short texts
need 1 b24 to replace the rotted one under the microwave → 1 B24
1 w3015 for over the stove → 1 W3015
2 b12 one each side of range → 2 B12
bf3 x2 for the corner so the drawers clear → 2 BF3
sb36 but only if u have it w/o the false drawer → ?
1 db15 beside the b12 → 1 DB15
no uppers on that wall → -
1 toe kick should do it → 1 TK8
got my own screws → -

# church committee
Our kitchen has 4 B36 now and they are falling apart. → -
We would like 4 new B36 → 4 B36
2 W3636 to hang above the coffee counter → 2 W3636
1 B18GC near the back door → 1 B18GC
The sink was replaced in 2019 and doesn't need a cabinet → -
1 SB36 for the second sink → 1 SB36
Mr. Brandt will put them together → RTA

# kitchen fitter's second delivery
first delivery had 2 B24, 1 SB36 and 3 W3036, all good → -
for the second one i need → -
2 W1836 → 2 W1836
1 W3018 above the microwave → 1 W3018
1 B21 between the SB36 and the wall → 1 B21
3 crown 4" to finish the top of the W3036s → 3 CM4
2 light rail for underneath → 2 LRM8

# interior designer, talkative
For the coffee corner I picture 1 W3036 with 1 B30 below → 1 W3036, 1 B30
2 WG1536 so the good glasses can be seen → 2 WG1536
1 WRC3018 on top of the fridge wall → 1 WRC3018
The client hated the open shelves, so none of those → -
1 V3021 for the powder room, left of the door → 1 V3021
2 floating shelves 36", white → 2 BEFF36-W
1 DB36 opposite the SB36 → 1 DB36
she loves the idea of a spice pull out, so 1 B09POUT next to the range → 1 B09POUT

# realtor who flips houses
same kitchen as Oak Street but with 1 B24 less → ?
1 SB33, the 36 never fit there → 1 SB33
2 B18 flanking the stove → 2 B18
2 W1830 above those → 2 W1830
1 W3012 in the middle over the stove → 1 W3012
cheap vanity 24 wide 18 deep → 1 V2418
fridge is staying where it is → -
6 toe kick, I always run out → 6 TK8

# engineer, exact with reasons
1 x B27 (28 1/4" available between wall and dishwasher) → 1 B27
1 x BF3 (to be ripped to 1 1/4" for the above) → 1 BF3
1 x W2736 directly above the B27 → 1 W2736
1 x SB36 (replaces existing SB33) → 1 SB36
2 x W1536 (one on either side of the window; window is 38" wide) → 2 W1536
1 x LS33 (LS36 would block the door) → 1 LS33
1 x DB24 (not B24) → 1 DB24
2 x SM8 (to cover gaps at both end walls) → 2 SM8

# warehouse man reading off a picking note
2 B30 off the top rack → 2 B30
1 B36, last one had a dent so look at it → 1 B36
W3042 3, they are behind the B12s → 3 W3042
1 DB18 goes with the B30s → 1 DB18
SB36 already on the truck → -
2 TK8 tape them to the long box → 2 TK8
1 paint → 1 PAINT

# daughter writing for her parents
Mom wants 1 pull out for the trash by the sink, 18 inch → 1 B18GC
Dad wants 1 drawer base 30 under the cooktop → 1 DB30
They have two 30x30 wall cabinets that stay up → -
1 W3012 over the range hood → 1 W3012
1 W1230 to fill the space left of it → 1 W1230
the corner stays empty → -
2 roll out trays for the 30 inch base cabinet → 2 ROLL-OUT30
Mom is 5 foot 1 so nothing higher than 30 → -

# contractor, two rooms in one breath
kitchen: 2 B30 sink side, 1 B24 stove side → 2 B30, 1 B24
1 SB30 in the middle of the B30s → 1 SB30
laundry: 2 W3030 over washer and dryer → 2 W3030
and 1 B18 beside the dryer → 1 B18
mudroom gets the old cabinets from the kitchen → -
bath 1 V3621 and 1 VSD1221 to the left of it → 1 V3621, 1 VSD1221

# customer who counts down from a plan
Going by your plan, number 1 to 4 are fine. → -
5 should be a B18 not a B21 → 1 B18
skip 6, the radiator is there → -
add 1 W2436 above number 7 → 1 W2436
add 2 more B15 → 2 B15
8 and 9 swap places → -
instead of 10 give me 2 W3030 → 2 W3030

# mover with a storage unit
i got 3 W3030 from craigslist so dont count those → -
what i need: 1 SB36, 2 B24 to go with them → 1 SB36, 2 B24
1 B15 → 1 B15
also the matching crown for the 3 W3030, 2 inch, 3 pcs → 3 CM2
is your white the same white as home depots → -

# restaurant owner
3 B36 under the long counter → 3 B36
1 FSB36 farm sink in front of the pass → 1 FSB36
3 W3630 on the wall behind the bar → 3 W3630
2 SP2434.5 to close the ends of the B36 run → 2 SP2434.5
health inspector says legs not toe kick so no toe kick → -
1 PB245424 with 1 PW243624 on top → 1 PB245424, 1 PW243624

# apartment super
apt 4 needs 1 B24, old one has mice → 1 B24
apt 7 - 1 SB36 leak under sink → 1 SB36
apt 9 door fell off the W3030 → ?
apt 11 - W3030 and W1830 both gone → ?
apt 12 1 vanity 30 next to tub → 1 V3021
basement has 2 B30 we can use for apt 2 → -
apt 3 all good → -

# carpenter's apprentice copying the boss's sketch
left wall: B12 | range | B12 → 2 B12
W1230 | hood | W1230 above → 2 W1230
1 W3015 over hood → 1 W3015
right wall: 1 SB36 + 1 B21 + fridge → 1 SB36, 1 B21
boss says BF3 where B21 meets the wall, 1 → 1 BF3
the 2 W2130 hang over the B21 → 2 W2130
sketch shows a B9 but he crossed it out → -

# woman planning on her tablet
Can I get 2 W3036 and put them over the washer? → 2 W3036
I'd like 1 B36 for all my pots → 1 B36
1 W2436 for the plates, next to the sink window → 1 W2436
I was thinking about an LS36 but I think a blind corner is cheaper, so 1 BBC36 please → 1 BBC36-12
Nothing above the sink please → -
1 DB21 for cutlery, right below the W2436 → 1 DB21
and 3 of the wall fillers, 3 x 36 → 3 WF3 36

# subcontractor's reply to a quote
looks good but → -
the DB18 by the stove, make it a DB24 → 1 DB24
we dont need the 2 BEP → -
add 1 W3624 over the fridge, 24 deep → 1 W362424
the 3 W3036 are right → ?
add 1 BF6 between the fridge panel and the B30 → 1 BF6
whats the price without the crown → -

# school janitor
Room 12: 2 W3030 over the sink → 2 W3030
Room 14: same as room 12 → ?
Room 15: 1 SB30 with 1 B30 on each side → 1 SB30, 2 B30
staff room: cabinets are OK, only 2 toe kick → 2 TK8
library: 3 B36, they will put a top on them → 3 B36
gym: nothing → -

# couple writing together
1 B30 for him → 1 B30
1 DB30 for her, beside his B30 → 1 DB30
we are not sure about the W3036, let's say 2 for now → 2 W3036
and if there is room left of the DB30, 1 B09 for trays → 1 B09
the corner cabinet we saw in the showroom, the one that spins, 36 → 1 LS36
no microwave cabinet, it goes on the counter → -

# plumber filling in for the carpenter
take out the old SB30 and put in 1 SB36 → 1 SB36
needs a 3" filler since the SB36 wont reach the B24 → 1 BF3
1 B24 had its bottom rotted, new one please → 1 B24
the DW sits right of the sink, 1 BEP for that → 1 BEP
i dont do uppers → -

# builder's wife with the list on the fridge
2x B24 (under the window) → 2 B24
1x B30 (by the back door, next to the B24s) → 1 B30
3x W3030 (above all that) → 3 W3030
1x W3012 (above the fridge) → 1 W3012
1x crown 2 inch (if the W3030 need it) → 1 CM2
0x pantry → -

# tradesman with a voice-to-text app and no punctuation
yeah so two base thirties and then on top of those two wall thirty by thirty sixes → 2 B30, 2 W3036
then a drawer base eighteen to the right of that → 1 DB18
the dishwasher is next no cabinet there → -
sink base thirty six → 1 SB36
and one base fifteen at the very end by the patio door → 1 B15
I have enough fillers in the van → -
two pieces toe kick → 2 TK8

# sales lady at a partner store, forwards what her customer said
Customer has B18 and B21 on order with us, not part of this → -
From you she needs 1 DB15 to fit between those → 1 DB15
2 W1842 above the B18 → 2 W1842
1 W2142 above the B21 → 1 W2142
1 crown 4" per wall cabinet → ? 3 CM4
White shaker like her floor sample → -

# camp ground owner, six cabins
Cabin 1 - 1 SB30 next to the stove → 1 SB30
Cabin 2 - same, but it also gets 1 B12 → ?
Cabin 3 - new last year, skip → -
Cabin 4 - 1 W3030 over sink, the B30 under it is ok → 1 W3030
Cabin 5 - 1 V2418 where the closet was → 1 V2418
Cabin 6 - mice ate the B24, 1 new → 1 B24

# remodeler's helper sends what he measures
wall a 107 inches → -
so thats 1 B36 1 SB36 1 B33 → 1 B36, 1 SB36, 1 B33
2 inches left put 1 BF3 at the wall → 1 BF3
uppers 1 W3636 above B36 → 1 W3636
1 W3336 above B33 → 1 W3336
window in the middle nothing there → -
wall b only fridge, 1 W361824 on top → 1 W361824

# grandfather and his workshop
I would like 3 B30 for along the wall of my workshop. → 3 B30
My vise sits on the bench next to them, so 1 DB30 for tools there. → 1 DB30
2 W3030 to hang over the bench, please. → 2 W3030
No doors needed on the W3030, I will take them off. → -
The old kitchen cabinets will go to my son. → -
1 toe kick is plenty. → 1 TK8

# contractor correcting an order from yesterday
yesterday i sent you 2 B24 and 1 SB36, keep those → ?
also need 1 B12 → 1 B12
and 1 W1230 to go above it → 1 W1230
the W3036 i wrote should say W3030 → ?
and one more toe kick → 1 TK8

# salesman's note after a phone call
cust wants 1 B36 + 1 B30 left of sink → 1 B36, 1 B30
sink stays, SB33, dont quote → -
1 DB24 right of sink → 1 DB24
4 uppers W3036 → 4 W3036
he will think about the pantry → -
fridge 36 wide so 1 W362424 over it + 2 panels 30x96 → 1 W362424, 2 FRIDGE PANEL 3096
call back thursday → -

# table typed in a text message
what - how many - where → -
B30 - 2 - under window → 2 B30
W3030 - 2 - over the B30 → 2 W3030
SB36 - 1 - existing plumbing wall → 1 SB36
DB18 - 1 - next to stove → 1 DB18
B12 - 0 - no space → -
BF3 - 2 - both corners → 2 BF3

# ranch wife, long winter project
The big one first: 1 B36 where the woodstove used to be → 1 B36
2 W3642 on the wall over it, we have tall ceilings → 2 W3642
I can reuse the doors from the old W3036 cabinets → -
1 SB36 with the sink we bought in town → 1 SB36
1 LS36 in the corner by the mudroom → 1 LS36
My brother-in-law says I need scribe, 4 sticks → 4 SM8

# office manager for a dentist
2 B18 and 1 SB30 for the sterilization room → 2 B18, 1 SB30
3 W3030 for above, same room → 3 W3030
1 DB15 for room 3, it goes below the monitor → 1 DB15
Room 4 already has a DB15. → -
1 V3021 for the restroom → 1 V3021
Please no brown, all white → -

# guy who bought half of it online
got: 2 B24, 1 SB36 → -
need: 1 B12, 3 W3036, 1 W3015 → 1 B12, 3 W3036, 1 W3015
dont need any trim → -
the B12 is for left of the stove → -
W3015 for over it → -

# kitchen company's scheduler
Please ship 1 W1236 to replace the one that was delivered as W1536 → 1 W1236
1 more BEP for the dishwasher side → 1 BEP
Customer keeps the W1536 → -
Add 2 OCM8 for the corners of the island (3 x B30) → 2 OCM8
1 B30 missing from the island → 1 B30

# young couple, first house
we need everything lol → -
sink one 36 → 1 SB36
2 normal ones 24 for both sides of the sink → 2 B24
1 with only drawers 24 → 1 DB24
top ones 30 tall: 2 of 24 and 1 of 30 → 2 W2430, 1 W3030
the landlord left a microwave shelf so not that → -
1 skinny one for baking sheets 9 inch → 1 B09

# man with a cabin, tells the whole story
The bear came in through the window and broke the SB30 → ?
So I need 1 SB30 and 1 B24, which stood right of it → 1 SB30, 1 B24
The wall cabinets survived. → -
1 W3012 to go over the new window → 1 W3012
2 toe kicks, he ate those too → 2 TK8

# designer who sends what changed since Monday
NEW: 1 W1536 in place of the open shelf → 1 W1536
NEW: 1 DB15 under the W1536 → 1 DB15
GONE: B15 → -
SAME: SB36, LS36, 3 x W3036 → ?
NEW: 2 DP1236 on the ends of the wall run → 2 DP1236
NEW: 1 FD30 between the two B18 at the desk → 1 FD30
MOVED: DB24 now right of the fridge → ?
NEW: 1 W301224 above the fridge → 1 W301224

# trim carpenter who talks in places
1 BF3 between the range and the B18 → 1 BF3
1 WF3 30 between the W1830 and the wall → 1 WF3 30
2 SM8 where the W3030s meet the wall → 2 SM8
1 OCM8 for the corner at the B36 → 1 OCM8
3 TK8 along the sink run → 3 TK8
2 LRM8 under the uppers → 2 LRM8
1 SP2434.5 for the side of the B24 by the door → 1 SP2434.5
1 BEP on the dishwasher side → 1 BEP
quarter round we have → -
4 pcs 2" crown around the top → 4 CM2

# contractor with a crossed out sketch
B30 no B33 → 1 B33
SB36 ok → ?
DB18 x2, the second one used to be a B18 → 2 DB18
1 W3036 crossed out → -
W3336 x1 sits on top of the crossed out one → 1 W3336
1 LS36 (was BBC36) → 1 LS36
B15, no B12, no B15 → 1 B15

# mother of the bride, kitchen must be done by June
We want 2 W3042 on each side of the hood → ? 4 W3042
1 W3018 for above the hood → 1 W3018
The 1 B36 we talked about plus 1 B18 → 1 B36, 1 B18
If it isn't too much, 1 B12POUT for spices → 1 B12POUT
Our carpenter takes care of the crown → -
No corner cabinet, the corner is a door → -
1 SB36 under the garden window, it's 40 wide → 1 SB36

# maintenance company, ticket style
TICKET 4471 tenant reports SB30 rotted → ?
Replace with 1 SB30 → 1 SB30
TICKET 4480 B24 drawer stuck → -
No parts needed → -
TICKET 4493 kitchen fire, stove wall → -
Order 2 B15, 2 W1530, 1 W3015 → 2 B15, 2 W1530, 1 W3015
TICKET 4502 2 x W3030 fell off the wall, order 2 x W3030 → 2 W3030

# designer, elevation notes
Elev A from left: 1 B18, 1 DB30, 1 B18 → 2 B18, 1 DB30
Elev A uppers: 1 W1836 over each B18, hood between → 2 W1836
Elev B: 1 SB36 centered, 1 B24 to its left, DW to its right → 1 SB36, 1 B24
Elev B uppers: none, window → -
Elev C: fridge w/ 1 W362424 above, 1 FRIDGE PANEL 3096 each side → 1 W362424, 2 FRIDGE PANEL 3096
Elev C: 1 PB185424 + 1 PW183624 right of fridge → 1 PB185424, 1 PW183624
Island: 2 B36 facing sink, 1 SKIN PANEL 3696 on the back → 2 B36, 1 SKIN PANEL 3696

# uncle who helps out
hi its me again about Joeys kitchen → -
he needs 1 b21 more than i told you → 1 B21
and the sb33 is a sb36, i measured wrong → ?
also 2 w2130 to put over the b21 → 2 W2130
and take the b09 off → -
he has 3 toe kicks in the garage → -
so only 1 toe kick from you → 1 TK8

# builder's spec for a model home
Base run (L-R): B24, SB36, DW, DB24 → 1 B24, 1 SB36, 1 DB24
Upper run: W2436, window, W2436 → 2 W2436
Pantry by garage door: 1 PB245424, 1 PW243624 → 1 PB245424, 1 PW243624
Laundry: 2 W3030 above W/D → 2 W3030
Powder: 1 V2421 → 1 V2421
Master: 1 V3621 with 1 VSD1821 on either side → 1 V3621, 2 VSD1821
Buyer supplies own hardware → -

# tile setter doing a favour
the lady wants 1 w1830 next to the window → 1 W1830
and 1 w1830 at the other side too → 1 W1830
under it 2 b18 → 2 B18
sink cabinet she keeps its fine → -
needs 1 panel 24 by 34 1/2 to cover the side of the sink cabinet → 1 SP2434.5
i will do backsplash after that so hurry → -

# salesperson of a lumber yard, orders by phone transcript
Caller: I need uh, two B30s. → 2 B30
Caller: And what goes over those, the W3030, two of them. → 2 W3030
Me: Do you need a sink base? → -
Caller: No, we got the sink base already. → -
Caller: But a filler, three inch, for next to it. → ? 1 BF3
Caller: And one B15, no hang on, my wife says B18. → 1 B18
Caller: That's it. → -

# man who compares with his neighbour
my neighbor has a DB36 and loves it so 1 DB36 for me too → 1 DB36
he has the 30 high uppers, I want 36 high → -
3 W3036 → 3 W3036
1 W1536 to finish the row → 1 W1536
his lazy susan keeps breaking so 1 BBC36 for my corner → 1 BBC36-12
1 SB36 same as his → 1 SB36

# kitchen of a boat house
2 B24 but the floor slopes so 4 pcs of scribe → 2 B24, 4 SM8
1 SB30 facing the lake → 1 SB30
2 W2430 flanking the window on the lake side → 2 W2430
no stove, just a hot plate on the B24 → -
1 W3012 high up over the door → 1 W3012
1 BES09 at the end next to the B24 → 1 BES09

# email thread, answers under questions
> Which side does the DB18 go? → -
Right of the stove. → -
> Do you want a W3015 or a W3018 over the range? → -
W3018 please, 1 → 1 W3018
> How many B24? → ?
2 → 2 B24
> Anything else? → -
1 B15 for next to the fridge → 1 B15

# landlord, one apartment after the other
2nd floor rear: 1 SB36, tenant says sink leaks on it → 1 SB36
2nd floor front: good, they got the new W3030s in May → -
1st floor rear: 2 B18 left and right of the stove → 2 B18
1st floor front: 1 B24 to replace a B21 that never fit → 1 B24
basement: store the old ones here → -
for the hall 1 W3030 as a shoe cabinet → 1 W3030

# finish foreman, walking list
rm 101 short 1 BF3 → 1 BF3
rm 102 short 1 W1530, got a W1536 by mistake → 1 W1530
rm 103 complete → -
rm 104 SB33 installed, needs 1 BEP beside it → 1 BEP
rm 105 2 doors scratched on B30, 1 touch up kit → 1 TOUCHUP KIT
rm 106 short 2 TK8 and 1 SM8 → 2 TK8, 1 SM8
rm 107 has an extra B12, use in 108 → -

# woman with a scanner for measures
Space left of the stove 24 1/4 so 1 B24 → 1 B24
Space right of the stove 18 3/8 so 1 B18 → 1 B18
Above the stove 30 wide 18 high so 1 W3018 → 1 W3018
Above the B24 the height is 36 so 1 W2436 → 1 W2436
Above the B18 is a vent, nothing → -
Corner is 36 by 36 so 1 LS36 → 1 LS36

# contractor's bookkeeper
PO 771 → -
Qty 2 - B27 - for Miller kitchen, sink wall → 2 B27
Qty 1 - SB33 - replaces SB36 on PO 765 → 1 SB33
Qty 3 - W2736 - goes with the B27 → 3 W2736
Qty 1 - DB27 - between B27s → 1 DB27
Qty 5 - TK8 - → 5 TK8
PO 765 can be closed → -

# farmer
two b36 for the mud room to put boots in → 2 B36
one w3636 on the wall above em → 1 W3636
the sink out there is cast iron and stands by itself → -
one db24 for my vet stuff next to the freezer → 1 DB24
dont care about color → -
one b18 on the other side of the freezer → 1 B18

# designer with a client who wavers
Client now prefers DB30 over B30 below the cooktop, 1 → 1 DB30
She is still deciding between LS33 and LS36 → ?
Definitely 2 W1536 → 2 W1536
Definitely not the WRC3018 → -
Maybe 1 WG1536 per W1536 → ? 2 WG1536
1 SB36 is confirmed → 1 SB36
Uppers to the ceiling would be W3042, but for now 2 W3036 → 2 W3036

# hotel maintenance
Suite 12 needs 1 W3030 over the coffee station → 1 W3030
Suite 14 coffee station is fine → -
Suite 15 1 B30 below the W3030 that is there → 1 B30
Suite 16 1 V3021, guest broke the door → 1 V3021
Lobby 2 B36 behind the front desk → 2 B36
We can assemble → RTA

# student, sublet repair
hey so i broke a w1230 → ?
how much would 1 w1230 be → ?
it hangs between a w3030 and the fridge → -
white with the frame thing → -
also 1 touch up kit pls → 1 TOUCHUP KIT

# bilingual crew leader
1 B24 al lado de la estufa → 1 B24
2 W2430 arriba del B24 → 2 W2430
1 SB36 debajo de la ventana → 1 SB36
no necesito toe kick → -
2 B18 uno a cada lado del refrigerador → 2 B18

# man who writes notes to himself
sink wall: 1 SB36 + 2 B21 (one per side) → 1 SB36, 2 B21
ask about depth of W3624 → ?
stove wall: 1 B15 + 1 DB15 → 1 B15, 1 DB15
remember the outlet behind the B15 → -
cut hole in the SB36 for the pipe → -
2 W1536 stove wall → 2 W1536
pick up: 1 TK8, 1 paint → 1 TK8, 1 PAINT

# buyer for a small chain of cafes
Downtown: 2 B30 below the espresso machine → 2 B30
Airport: 1 B30, the other B30 stays → 1 B30
Mall: 2 W3030 replacing the open shelves → 2 W3030
All three: 1 B18GC each → ? 3 B18GC
Harbor location is closed → -
1 skin 24x96 to cover the back of the B30s downtown → 1 SP2496

# table with what is there
Item⇥Have⇥Need⇥Notes → -
B24⇥2⇥1⇥third one for under microwave → 1 B24
W3030⇥0⇥2⇥over B24s → 2 W3030
SB36⇥1⇥0⇥new in 2021 → -
TK8⇥1⇥3⇥ → 3 TK8
BF3⇥0⇥1⇥between SB36 and wall → 1 BF3

# son-in-law with too many opinions
1 B30 not 2, she has no room for 2 → 1 B30
2 W3036, the W3042 look silly in there → 2 W3036
1 DB18, drawers are way better than doors → 1 DB18
1 SB33 since the SB36 hits the stove → 1 SB33
0 corner cabinets, dead space is fine → -
1 W1236 where the clock hangs now → 1 W1236

# painter who took over the job
guy before me ordered 2 B30 and they are here → -
whats missing is 1 B24 → 1 B24
and 2 W3036 for on top of the B30s → 2 W3036
and the filler between B24 and fridge, 1, 3 inch → 1 BF3
1 can paint to match → 1 PAINT
he also left a W1536, can i return it → ?

# retired teacher, polite
Could I please have 1 W2430 for beside my kitchen window? → 1 W2430
I would also like 1 B24 to stand below it. → 1 B24
The gentleman at the store said the B24 comes with one drawer, is that right? → ?
I don't need anything for the other wall. → -
And 1 SM8, he said it hides the crack. → 1 SM8
With kind regards, Margaret → -

# framing crew, marks on studs
stud 1 to 3: B36 → 1 B36
stud 3 to 5: SB36 → 1 SB36
stud 5: DW → -
stud 7 to 8: B18 → 1 B18
above 1 to 3: W3630 → 1 W3630
above 7 to 8: W1830 → 1 W1830

# contractor, order with reasons why not
2 W3030 (W3036 too tall under the soffit) → 2 W3030
1 W3012 (over fridge, W3015 wont clear) → 1 W3012
1 B33 (B36 blocks the door) → 1 B33
1 B12 (fills what the B33 leaves) → 1 B12
no BEP, B33 ends at a wall → -
1 DB12 (next to stove for utensils) → 1 DB12

# nurse, one sentence at a time
Two 24 inch base cabinets for my craft room → 2 B24
A desk goes between them → -
One 30 inch knee drawer under the desk → 1 FD30
Above the desk two W3030 → 2 W3030
I have a printer cabinet already → -
One B18 next to the closet → 1 B18

# forwarded from a customer's phone, autocorrected
2 b30 nest to the fridge → 2 B30
1 sb36 under teh window → 1 SB36
1 w3015 abvoe the stove → 1 W3015
2 w3036 on top of b30 → 2 W3036
dishwashr is there already → -

# kitchen dealer's warranty person
1 W2436, original arrived with a cracked frame → 1 W2436
1 B30, lost by the carrier → 1 B30
DB24 - customer accepted the scratch → -
1 SB36 in exchange for the SB33 we shipped → 1 SB36
2 BF3 that were left off the order → 2 BF3
LS36 works now, no action → -

# builder of tiny houses
1 SB30 beneath the loft ladder → 1 SB30
1 B12 squeezed in between SB30 and shower → 1 B12
2 W3012 up by the ceiling → 2 W3012
1 B30 that doubles as a step → 1 B30
fridge is a drawer, no cabinet → -
1 floating shelf 36 oak → 1 BEFF36-O

# wholesale rep's quick summary
Jones: 4 B30, 4 W3030, pick up Friday → 4 B30, 4 W3030
Smith: wants 1 LS36 if it comes before the 10th → 1 LS36
Ortega: cancelled → -
Lee: 2 DB18 for beside her SB36 → 2 DB18
Park: paid for B24s last week, now 1 W2430 too → 1 W2430

# kitchen planner's assistant, numbered plan with remarks
#1 B24 (left of #2) → 1 B24
#2 SB36 (under window) → 1 SB36
#3 dishwasher, by others → -
#4 B15 (right of #3) → 1 B15
#5 W2436 (above #1) → 1 W2436
#6 W1536 (above #4) → 1 W1536
#7 BF3 (between #4 and wall) → 1 BF3

# remodeler whose client reuses things
reuse: B30, B24, SB36 → ?
new: 1 DB24, 1 B12 → 1 DB24, 1 B12
reused B30 goes to the garage → -
new uppers all: 2 W3036, 2 W2436, 1 W3018 → 2 W3036, 2 W2436, 1 W3018
1 skin to cover the old side of the B24, 24 x 34.5 → 1 SP2434.5
new trim: 4 cm2, 3 tk8 → 4 CM2, 3 TK8

# husband at the store, wife on the phone
she says 2 B18 → 2 B18
she says one left and one right of the oven → -
she says not the B21 → -
she says 1 SB33, the sink is 30 → 1 SB33
she says the W3015 goes over the oven, 1 → 1 W3015
she says ask about the discount → -
she says 1 W1230 hmm ok no she doesnt want it → -

# bathroom lady
1 V2421 where the pedestal sink is now → 1 V2421
1 VSD1221 to the right of that → 1 VSD1221
I keep my old medicine cabinet over the sink → -
1 W2430 above the toilet → 1 W2430
the toilet is 16 inches from the V2421 if that matters → -
1 BF3 for next to the wall → 1 BF3

# contractor, order at 6 am
mornin → -
4 b30 2 each wall → 4 B30
1 db30 under cooktop → 1 DB30
1 sb36 → 1 SB36
6 w3036 over all the b30 plus the db30 plus one by itself → 6 W3036
the hood is 30 so 1 w3012 there too → 1 W3012
same trim as last job → ?
trucks coming at 10 → -

# day care director
2 B36 for toys under the windows → 2 B36
1 W3636 high up for cleaning products, over the sink → 1 W3636
The sink base is built in and remains. → -
We'd need 1 B18GC near the changing table. → 1 B18GC
1 B24 on wheels? if not then without → ?
4 fillers 3 inch for the B36, so no fingers get caught → 4 BF3

# drywall guy building for his sister
behind the new wall goes 1 b36 → 1 B36
in front of it the island with 2 b24 and 2 bep → 2 B24, 2 BEP
1 w3630 over the b36 → 1 W3630
theres a beam above the island so no uppers → -
she has 2 pantries from ikea → -
1 b09 in the gap → 1 B09
5 tk8 → 5 TK8

# salesperson's handover to a colleague
Mrs. Klein bought a B24 in March and loves it → -
She now wants 2 W2436 for above it → 2 W2436
and 1 B12 next to it → 1 B12
Her floor is uneven, she needs 2 shoe moldings → 2 SHOE
She asked about glass doors but decided against them → -
Give her the 10% → -

# customer who lists by what is stored inside
pots: 1 DB36 → 1 DB36
plates: 2 W3036, above the pots → 2 W3036
trash: 1 B18GC beside the sink → 1 B18GC
spices: 1 B09POUT by the stove → 1 B09POUT
brooms: closet in the hall, nothing → -
cookbooks: 1 BES09 at the end of the counter → 1 BES09
wine: don't drink → -

# GC, change order in words
Delete 1 B30 at island. → -
Add 1 DB30 at island in lieu of the B30. → 1 DB30
Add 1 W1836 at left of hood. → 1 W1836
Owner to retain SB36. → -
Add 2 WF3 36 at both ends of upper run. → 2 WF3 36
No change to pantry. → -
Credit for 1 BEP. → -

# fisherman
1 b36 4 the bait room → 1 B36
1 b24 rite next 2 it → 1 B24
2 w3030 ovr both → 2 W3030
the freezer stays put → -
1 sb36 has 2 fit a deep sink → 1 SB36

# tailor, exact about sides
1 W1236 hinged left, on the left of the window → 1 W1236
1 W1236 hinged right, on the right of the window → 1 W1236
1 B12 below each W1236 → ? 2 B12
1 DB36 in the middle, below the window → 1 DB36

# stager, in a hurry between two houses
house 1: 1 B30 w/ 1 W3030 above, thats it → 1 B30, 1 W3030
house 2: kitchen came with cabinets, just 3 crown 2" → 3 CM2
house 2 bath: 1 V3021, old one had 24 → 1 V3021
house 3: buyer picks later → -
house 4: 2 W1830 either side of a W3012 that is up already → 2 W1830

# young carpenter asking his boss by text
boss the B15 is for left or right of the SB36? → ?
anyway we need 1 B15 → 1 B15
and 1 W1530 bc the old one split when i took it down → 1 W1530
the W3030 next to it split too → ?
found the missing toe kick → -
so just 1 BF3 and 1 SM8 → 1 BF3, 1 SM8
sorry boss → -
also 2 B12 but only if the B24 is not coming → ?
no B24 came → ?

# contractor dictating in the car
alright the sink wall first one SB36 in the middle → 1 SB36
two B21 one each side of the sink → 2 B21
two W2136 up top same spots → 2 W2136
stove wall one DB15 left one B15 right → 1 DB15, 1 B15
the hood they got already → -
one W3618 over where the fridge is gonna go → 1 W3618
and a panel for the fridge 30 by 96 one is enough the other side is wall → 1 FRIDGE PANEL 3096
three toe kick → 3 TK8

# homeowner, second try after a refused loan
We are going smaller now. → -
Only 2 B30 instead of the three B30 and the LS36 → 2 B30
1 SB33, that one is the same → 1 SB33
2 W3030 above the B30s → 2 W3030
The pantry will have to wait. → -
I'd still like 1 B18GC next to the sink if you give me the old price → 1 B18GC
No crown. → -

# installer short of parts
on site at 88 Pine → -
have 3 W3036, need 4, so send 1 → 1 W3036
B24 by the window is the wrong one, should be DB24. send 1 DB24 → 1 DB24
need 1 more WF3 36 for between the W3036 and the pantry → 1 WF3 36
LS36 turntable sticks, i fixed it → -
2 SM8 → 2 SM8
ill bring back the B24 → -

# designer's drawing labels
A1 SB36 below window → 1 SB36
A2 B24 left of A1 → 1 B24
A3 DW right of A1 → -
A4 B18 end of run → 1 B18
A5 W2436 above A2 → 1 W2436
A6 W1836 above A4 → 1 W1836
B1 DB30 under cooktop → 1 DB30
B2 W3015 over cooktop → 1 W3015
B3 B12 both sides of B1 → ? 2 B12

# landlady with a table
Apartment⇥Old cabinet⇥New cabinet⇥Where → -
1⇥B30⇥B30⇥next to stove → 1 B30
2⇥SB33⇥SB30⇥sink → 1 SB30
3⇥W1830⇥W1836⇥over the B18 → 1 W1836
4⇥B12⇥-⇥stays open → -

# man who orders for his band's rehearsal room
2 b36 for the amps to sit on → 2 B36
1 w3636 for cables, hang it over the b36s → 1 W3636
1 b18 by the fridge for glasses → 1 B18
drummer brings a sink → -
we build it ourselves → RTA

# customer going through the quote line by line
Line 1 is good → ?
Line 2: 1 W3036 less, we have a vent there → ?
Line 5: B24 becomes a B27 → ?
Add: 1 BF3 for next to the B27 → 1 BF3
Add: 2 LRM8, my lights must be hidden → 2 LRM8
Remove the touch up kit → -

# bricklayer's wife
1 unit for under the sink, 36 → 1 SB36
1 unit 18 for right of the sink → 1 B18
1 unit 24 with drawers for left of it → 1 DB24
top units 30 high, 1 of 18 and 1 of 24 → 1 W1830, 1 W2430
cooker has its own place → -
we dont need doors for the larder → -

# renovator sending photos with captions
photo 1: here goes 1 B36 → 1 B36
photo 2: above it 1 W3636 → 1 W3636
photo 3: old SB30, to be replaced by 1 SB33 → 1 SB33
photo 4: this wall stays as it is → -
photo 5: gap of 9 inches, 1 B09 → 1 B09
photo 6: my dog → -
photo 7: 1 W1230 in the corner by the door → 1 W1230

# two brothers, one kitchen
1 B30 and 1 B24 on moms side → 1 B30, 1 B24
2 DB18 on the side with the stove, left and right of it → 2 DB18
tom says B18 but drawers are better → -
1 W3030 goes above the B30, 1 W2430 above the B24 → 1 W3030, 1 W2430
tom takes the old uppers for his shop → -
2 BEP where the base cabinets end → 2 BEP

# purchase order with remarks
Line 10: 3 EA W3036, to match existing W1536 → 3 W3036
Line 20: 1 EA B30, between existing cabinets → 1 B30
Line 30: 1 EA SB36, no change from PO 112 → 1 SB36
Line 40: 2 EA BF3, field cut → 2 BF3
Line 50: VOID → -
Line 60: 4 EA TK8 → 4 TK8

# foreman with three units
unit 1 all here → -
unit 2 needs the W3015 that goes over the range, 1 → 1 W3015
unit 3 got 2 B12 but needs 2 B15, send 2 B15 → 2 B15
unit 3 also 1 BBC36 for the corner by the sink → 1 BBC36-12
for all units 6 TK8 in total → 6 TK8
B12s come back with the driver → -

# mother-in-law apartment
For Oma's kitchen 1 SB30 and 1 B24 beside it → 1 SB30, 1 B24
2 W2430, not too high please → 2 W2430
1 DB24 so she doesn't have to bend → 1 DB24
Her table stands under the window so nothing there → -
1 W3012 above the little fridge → 1 W3012
She brings her own china cabinet → -
assembled if possible → assembled

# cabinet installer's wife types the notes
1 B18, was on the list as B15 → 1 B18
2 W1836 over it and beside it → 2 W1836
1 BF6 and cut it down to 4 1/2 → 1 BF6
SB36: ok → ?
1 LS33 in the corner behind the door → 1 LS33
2 TK8, he has one → 2 TK8
no more W3015, they bought a microwave with a fan → -

# architect's punch
Replace damaged W3036 at grid B4 with 1 new W3036. → 1 W3036
Provide 1 B15 at opening next to range. → 1 B15
Provide 2 WEP1236 at exposed ends of wall cabinets. → 2 WEP1236
Existing SB36 to remain. → -
Provide 1 DB18 below countertop at reception. → 1 DB18
Relocate B24 to break room. → -

# electrician on a weekend
1 sb36 and leave the back open for my wires → 1 SB36
1 b30 to the left → 1 B30
1 b12 to the right → 1 B12
w3030 above the b30 x1 → 1 W3030
outlet sits where the w1230 would go so skip that → -
1 tk8 → 1 TK8

# dog groomer
3 B30 in a row along the wall with the mirror → 3 B30
1 SB36 for the tub sink → 1 SB36
W3030, 3 of them, higher than usual over the B30s → 3 W3030
my dryer hangs next to them → -
1 B18GC for all the hair → 1 B18GC
1 V3021 for the customers bathroom → 1 V3021

# a father who lists prices from the flyer
2 B24 like in the flyer, 189 each → 2 B24
1 SB36 for 219 → 1 SB36
1 W2436 to hang between the window and the door → 1 W2436
the flyer says free touch up kit → ?
we already bought the LS36 at the sale → -
1 DB12 if it still costs 199 → ? 1 DB12

# kitchen dealer, quick notes on a pad
Ramos: 2 DB24, cooktop over one of them → 2 DB24
Ramos: 1 SB36 / 1 B21 right → 1 SB36, 1 B21
Ramos: keep old W3036s → -
Wu: add W3342 x 1 next to fridge → 1 W3342
Wu: 1 BEC24 end of island → 1 BEC24
Webb: nothing yet → -
Webb: call about PB245424 → ?

# new owner of a laundromat
4 B36 to fold clothes on → 4 B36
4 SP2434.5 for the sides of those → 4 SP2434.5
2 W3630 above the change machine → 2 W3630
the machines are 27 wide → -
1 SB30 beside the last dryer → 1 SB30
not sure if I need toe kick → ?

# text after text
hi → -
need 2 b24 → 2 B24
for left and right of the stove → -
and 1 w3015 → 1 W3015
for above → -
oh and 1 sb36 → 1 SB36
thats where the old one was → -
thx → -

# schedule by somebody who likes arrows
B24 > SB36 > DW > B18 (left to right) → 1 B24, 1 SB36, 1 B18
above: W2430 > window > W1830 → 1 W2430, 1 W1830
island: 2 x B36 back to back → 2 B36
ends of island: 2 x BEP → 2 BEP
fridge > W361224 on top → 1 W361224

# teacher, summer project
1 W3036 goes where the chalkboard was → 1 W3036
1 B30 under that → 1 B30
I counted the drawers in your DB24 and three is enough, so 1 DB24 → 1 DB24
My colleague has the same W3036 with glass, I don't want glass → -
1 scribe, because the wall next to the B30 is crooked → 1 SM8
Kids will paint it → -

# builder, minus and plus
plus 1 B15 left of range → 1 B15
plus 1 W1536 above it → 1 W1536
minus the 2 B9 → -
plus 2 BF3 → 2 BF3
SB36 stays → -
DB24 stays → -

# boutique owner
2 W3036 without shelves behind the counter → 2 W3036
3 B24, the register stands on the middle one → 3 B24
1 BES09 next to the last B24 → 1 BES09
3 floating shelves 42 white → 3 BEFF42-W
old B30 can go to the trash → -
2 crown 4 inch for over the W3036 → 2 CM4

# technician of a home warranty company
Claim 88120: B24 base, water, replace like for like → 1 B24
Claim 88121: W3030 door only → ?
Claim 88122: SB36 floor rotted, 1 new SB36, keep the doors → 1 SB36
Claim 88123: denied → -
Claim 88124: 2 x DB15, drawers won't close, 2 new → 2 DB15

# neighbour helping neighbour
Hal needs 1 B21, he measured 22 next to the stove → 1 B21
1 W2130 for over it → 1 W2130
his wife wants the trash thing, 1, by the back door → 1 B18GC
the sink is fine → -
I told him the B24 wont fit → -
also 1 filler 3 inch since 21 is not 22 → 1 BF3
he pays cash → -

# caterer
1 FSB36 facing the yard → 1 FSB36
2 DB36 on both sides of the range → 2 DB36
1 OVD3390 next to the walk-in → 1 OVD3390
2 W3642 up high above the DB36s → 2 W3642
walk-in is 8 feet → -
3 ROLL-OUT36 for B36 cabinets we have → 3 ROLL-OUT36
prep table stays → -

# kitchen for a radio station
1 SB30, the sink is tiny → 1 SB30
1 B24 for the coffee machine to stand on → 1 B24
1 W2430 on the wall above the coffee machine → 1 W2430
1 W3030 over the sink → 1 W3030
fridge goes under the stairs → -
we had a B18 but it walked away → -
1 B18 then → 1 B18

# furniture maker, careful with words
Two B33, one to the left and one to the right of the sink base. → 2 B33
The sink base I build myself. → -
Two W3342 over those. → 2 W3342
One W3024 between them, above the window trim. → 1 W3024
Crown: six lengths of the four inch. → 6 CM4
Skin panels: 2 pieces 24 x 96, for the sides of the tall cabinet. → 2 SP2496
The tall cabinet is mine as well. → -

# carpet layer with a customer on site
she wants 1 B30 here where I stand → 1 B30
1 B15 next to that up to the door → 1 B15
she has the W3030 already in the hall → -
1 W1530 to go with it → 1 W1530
floor will be 3/4 higher → -
shoe molding 4 pcs → 4 SHOE

# facility manager, building by building
Bldg A: 2 SB36 to replace rusted ones → 2 SB36
Bldg B: 1 B24 beside the ice machine → 1 B24
Bldg C: ok → -
Bldg D: W3030 x 4 above the copy machines → 4 W3030
Bldg D: W3030 x 1 spare → 1 W3030
Bldg E: under construction until fall → -

# father of four
1 PB185424 for cereal → 1 PB185424
1 PW183624 for on top of it → 1 PW183624
2 B36 facing each other, so the island is 48 deep → 2 B36
1 DB30 replaces the B30 we had planned → 1 DB30
4 stools we have → -
1 WMC2736 over the counter by the door → 1 WMC2736
1 B27 right underneath → 1 B27

# site super, last list before closing
Kitchen 3 needs 1 W3018, hood is in the way of the W3030 → 1 W3018
Kitchen 5 needs 1 DB21 where the plan says B21 → 1 DB21
Kitchen 6 done → -
Kitchen 8 needs 2 BF3, 1 TK8 → 2 BF3, 1 TK8
Kitchen 9 has 2 extra B12 → -
Kitchen 9 gets 1 LS36, the BBC36 was wrong → 1 LS36

# lady with a bakery
2 DB30 under the marble → 2 DB30
1 B36 under the window, next to the DB30s → 1 B36
1 W3636 between the window and the oven → 1 W3636
The oven is 40 inches. → -
Nothing above the oven, too hot. → -
6 roll out trays 36 for my baking sheets → 6 ROLL-OUT36

# woman who reads her list to the voicemail
Hi this is Carol I need a few things → -
one B24 for the left of my dishwasher → 1 B24
one W2430 right above that → 1 W2430
I have a W3030 that matches so I don't need that one → -
two toe kicks no three toe kicks → 3 TK8
okay bye → -

# estimator with alternates
Base bid: 4 B30, 2 SB36, 4 W3030 → 4 B30, 2 SB36, 4 W3030
Alternate 1: DB30 instead of B30 → ?
Not in contract: B18GC → -
Allowance for 2 touch up kits → 2 TOUCHUP KIT
Existing B24s at pantry to remain → -

# refacer
customer keeps all boxes except the B15 by the stove → ?
1 B15 → 1 B15
1 W1530 since the one above it sags → 1 W1530
2 SP2434.5 for the exposed sides of her B24 and B36 → 2 SP2434.5
3 TK8 to go over the old toe kick → 3 TK8
doors come from another company → -

# grandma's helper
She can't reach the W3042 anymore so we want 2 W3030 instead → 2 W3030
1 DB24 in place of the cabinet beside the stove → 1 DB24
the lazy susan she loves → -
1 roll out tray for her B24 → 1 ROLL-OUT24
1 BEP for the stove side of the DB24 → 1 BEP
thanks so much dear → -

# contractor, everything in inches
run is 120: 1 B30 1 SB36 24 DW 1 B27 and a 3 inch filler → 1 B30, 1 SB36, 1 B27, 1 BF3
upper run: 1 W3036 then 36 window then 1 W2736 → 1 W3036, 1 W2736
1 WF3 36 at the end of it → 1 WF3 36
ceiling 96 → -
fridge opening 36 so 1 W361824 above → 1 W361824

# buyer at an auction site
Lot had 5 W3030, I got them → -
To finish the room: 1 W1530, 1 W2130 → 1 W1530, 1 W2130
To go under them: 2 B36 → 2 B36
The lot was missing the B18, so 1 B18 → 1 B18
Your price for W3030 was higher anyway → -

# vet clinic
Exam 1: 1 B24, 1 W2430 above it → 1 B24, 1 W2430
Exam 2: like exam 1 but W2436 → ?
Exam 3: has cabinets → -
Lab: 2 SB30 side by side → 2 SB30
Lab: 1 DB18 between the sinks → 1 DB18
Kennel: 1 B36, keep the cost down → 1 B36

# kitchen installer, what the plan had wrong
plan shows W3036 over sink, theres a window. take it out → -
plan shows B21, room for a B24. 1 B24 → 1 B24
plan forgot the filler by the wall, 1 BF3 → 1 BF3
plan shows LS36, should be 1 LS33 → 1 LS33
rest of the plan is good → -

# tenants association
2 B30 for the common room, under the bulletin board → 2 B30
1 W3030 for the first aid things, next to the door → 1 W3030
the sink and its cabinet were donated → -
1 B18GC or two if they are cheap → ?
1 V2418 for the toilet downstairs → 1 V2418

# man with a trailer
ill pick up 2 B24 and the W2430 for over the sink on friday → ?
1 SB33 too → 1 SB33
the 2 B24 have to fit next to a 30 stove → ?
1 W3012 over stove → 1 W3012
cant take the pantry till next week → ?
2 tk8 → 2 TK8

# designer's quick message between meetings
Swap the B18 by the fridge for 1 DB18 → 1 DB18
1 W1236 fills the hole next to the hood → 1 W1236
Client found 2 W3036 in our clearance, don't quote them → -
2 GH30 under the W3036s → 2 GH30
1 WRC3018 above the desk, not above the fridge → 1 WRC3018
Will send the rest tonight → -

# grocery list style
- b30 x 2 (stove wall) → 2 B30
- b18 x 1 (goes between the b30s) → 1 B18
- w3036 x 2 (over b30s) → 2 W3036
- w1836 x 1 (over b18) → 1 W1836
- milk → -
- sb36 x 1 (where the sb30 is now) → 1 SB36

# pastor's wife, parsonage kitchen
The trustees approved 1 SB36 and 2 B24. → 1 SB36, 2 B24
They did not approve the lazy susan. → -
One W2436 should hang to the right of the window. → 1 W2436
The W3036 on the left can stay. → -
Also 1 base end panel next to the stove, please. → 1 BEP

# cyclist with a workshop
1 B36 next to the truing stand → 1 B36
1 DB15 for small parts, under the vise → 1 DB15
2 W3030, over the B36 and the vise → 2 W3030
my W1830 from home moves in too → -
`;
