/**
 * Conversations, turn by turn. Each row has what the user says and, after "|", the correct answer in the format of
 * `spokenRequests.ts`. "?" marks a guess of the AI, and "drop" removes something from the draft. "quote:" is the quote
 * at the beginning, and "apply" puts the draft on it.
 */
export const SPOKEN_TALKS = `
# contractor at the counter rattling off his list
ok so three w3030 two b30 one sb36 a susan thirty six and a b18 next to the dishwasher | +3 W3030; +2 B30; +1 SB36; +1 LS36; +1 B18
the b18 should be all drawers he says | =0 B18; +1 DB18
and only two of the uppers | =2 W3030
trash pullout on the other side of the sink | +1 B18GC
# saleswoman typing shorthand while a couple looks at doors
(2) W3042 (1) W3642 W1842 x2, sb33, b24 x3, (1) db18 | +2 W3042; +1 W3642; +2 W1842; +1 SB33; +3 B24; +1 DB18
uppers 36 high, not 42 | =0 W3042; =0 W3642; =0 W1842; +2 W3036; +1 W3636; +2 W1836
she wants glass doors on the two 18s | +2 WG1836
forget the glass, he saw the price | =0 WG1836
5% off for them and 90 to deliver | discount 5%; delivery 90
# dictated without punctuation, corrects himself halfway
so left wall is a pantry eighteen wide then a b24 no make that a b21 then the sink base thirty six then dishwasher then a twelve inch base | +1 PB185424; +1 B21; +1 SB36; +1 B12
above that two thirty by thirties and a twelve by thirty | +2 W3030; +1 W1230
they just measured again the twelve inch base can be a fifteen | =0 B12; +1 B15
and the little upper over it same thing | =0 W1230; +1 W1530
apply
what about a second pantry same as the first | +1 PB185424
nah too crowded take that one back out | =1 PB185424
# a designer who starts with the island
island gets a db30 in the middle and a b24 on either side, base end panel on both ends | +1 DB30; +2 B24; +2 BEP
same three cabinets again on the back, no more panels | +1 DB30; +2 B24
hmm, the back is just three b24s, no drawers there | =1 DB30; +1 B24
toe kick for the whole thing | +1 TK8 ?
3 sticks of it | =3 TK8
# on the phone with the customer, half sentences
customer's Marge Henderson... w3630, w3030 two of those, w1230, diagonal corner upper 24x30. below: sb36, b30, b12, ls36 | name Marge Henderson; +1 W3630; +2 W3030; +1 W1230; +1 WDC243012; +1 SB36; +1 B30; +1 B12; +1 LS36
fridge is 36 so a 36x12 above it, the 24 deep | +1 W361224
wait, 15 high | =0 W361224; +1 W361524
fridge panel either side of it | +2 FRIDGE PANEL 3096
apply
she'd like a spice pullout instead of the b12, same width | =0 B12; +1 B12POUT
# new on the job, lots of typos
need qoute 4 b36, 2 b18 , sinkbase 36 , 5 w3036 | +4 B36; +2 B18; +1 SB36; +5 W3036
sory its 5 b36 and 4 w3036 i mixed them up | =5 B36; =4 W3036
one of the b36 shud be drawers | =4 B36; +1 DB36
a pull out tray in each b36 thats left | +4 ROLL-OUT36
2 in each actualy | =8 ROLL-OUT36
# old hand who goes wall by wall
sink wall b30 sb36 b30, left wall ls36 b24 b24, right wall ls36 db24 and a 24 pantry | +2 B30; +1 SB36; +2 LS36; +2 B24; +1 DB24; +1 PB245424
uppers all 36 high: a 30 either side of the window, two 24s on the left, diagonals in both corners | +2 W3036; +2 W2436; +2 WDC243612
knock one b24 off the left wall, and the upper over it | =1 B24; =1 W2436
apply
put those two back, they're moving the doorway | +1 B24; +1 W2436
and two hundred assembly fee | assembly fee 200
# bathroom people, she types while they talk
master bath, 36 vanity sink in the middle and a 12 vanity with drawers each side | +1 V3621; +2 VSD1221
the side ones can be 15 | =0 VSD1221; +2 VSD1521
only one of them, the door hits it on the left | =1 VSD1521
guest bath too, just the little 24x18 vanity | +1 V2418
call the project Birch Hollow | project Birch Hollow
# in a hurry, customer changes things faster than he can type
w1830 w3030 w3030 w1830 over b18 b30 b30 b18, farm sink in the middle | +2 W1830; +2 W3030; +2 B18; +2 B30; +1 FSB36
no farm sink, regular 36 | =0 FSB36; +1 SB36
lose the 18s up and down | =0 W1830; =0 B18
no no the top ones stay | +2 W1830
knock ten percent off | discount 10%
# a builder with identical apartments
per unit its 3 b24, 1 sb30, 1 b12 and 4 w2430, and theres two units | +6 B24; +2 SB30; +2 B12; +8 W2430
he says three units now | =9 B24; =3 SB30; =3 B12; =12 W2430
the third one has no room for the b12 | =2 B12
hes tax exempt btw | tax exempt
read me the whole thing back once its on there | then read back
# says his own prices
4 b30 at 185 each, sb36 for 240, and two w3630 | +4 B30 @185; +1 SB36 @240; +2 W3630
do the w3630s at 150 apiece | =2 W3630 @150
sink base back to the regular price, I misread the sheet | usual price SB36
apply
b30s at 175 and that's my last word | =4 B30 @175
he also grabbed a touch up kit | +1 TOUCHUP KIT
# at the customer's house, dictating along the wall
starting from the fridge b24 b24 then a blind corner forty two then sb36 then the dishwasher then b15 | +2 B24; +1 BBC42-18; +1 SB36; +1 B15
she hates blind corners give her a lazy susan the thirty three | =0 BBC42-18; +1 LS33
that leaves us nine inches so a spice pullout there | +1 B09POUT
two three inch base fillers | +2 BF3
one's enough | =1 BF3
# they come back with the husband along
quote: 2 W3030; 1 W1530; 1 SB36; 2 B30; 1 B15; discount 5%; name Carol Vance
they're going taller, everything up top 42 now | =0 W3030; =0 W1530; +2 W3042; +1 W1542
a 24 pantry at the end, and the 36x24x24 over the fridge | +1 PB245424; +1 W362424
husband says no pantry, he'd rather have a 24 with drawers in that spot | =0 PB245424; +1 DB24
apply
ok 8 percent off instead of 5 and they sign | discount 8%
# new layout, then not
quote: 3 B36; 1 SB36; 4 W3636; delivery 120
scrap what's on there, whole new layout: b30 b30 sb33 db15 and w3030 x3 | start over; +2 B30; +1 SB33; +1 DB15; +3 W3030
oh wait, this is for the basement, the old stuff stays on too | keep quote
just two w3030 down there | =2 W3030
and no sink in the basement | =0 SB33
# young guy, counts all over the place
b12 (2), 3x b24, sb36, (1) ls36, w2436 - 3, w1236 2 of em | +2 B12; +3 B24; +1 SB36; +1 LS36; +3 W2436; +2 W1236
b24s 2 not 3 | =2 B24
db24 in its place | +1 DB24
crown for the uppers | +1 CM4 ?
the 2 inch crown, 4 pieces | =0 CM4; +4 CM2
# dictated in the truck after a visit
for pete alvarado his kitchen is four thirty inch uppers thirty six high one twenty four inch upper same height a thirty six sink base two thirty inch bases and an eighteen drawer base | name Pete Alvarado; +4 W3036; +1 W2436; +1 SB36; +2 B30; +1 DB18
his number is six one seven five five five oh one eight eight | phone (617) 555-0188
one of the thirty uppers becomes the microwave cabinet same height | =3 W3036; +1 WMC2736
he puts them together himself so everything rta | unassembled
apply
pete called he wants them assembled after all that's a hundred fifty | assembled; assembly fee 150
# customer holds up a magazine page
they want it like the photo: two w1542 with glass doors, w3642 between them, underneath a db36 with a b15 each side | +2 W1542; +2 WG1542; +1 W3642; +1 DB36; +2 B15
the 15s below should be drawers as well | =0 B15; +2 DB15
glass only on the left one, the right one stays solid | =1 WG1542
and a 36 floating shelf | +1 BEFF36-W ?
skip the shelf, there's no wall left | =0 BEFF36-W
# tiny studio kitchen
studio apartment so its short: sb30, b18, b12, w3030, w1830, w1230 | +1 SB30; +1 B18; +1 B12; +1 W3030; +1 W1830; +1 W1230
bigger fridge coming, so the b12 and the upper over it go | =0 B12; =0 W1230
30x12 over that fridge, regular depth | +1 W3012
she cant reach that, the 24 deep one then | =0 W3012; +1 W301224
hang on shes calling her landlord | -
60 for delivery | delivery 60
# laundry room, in and out
quote: 1 SB36; 2 B24; 2 W2430
they want the laundry done too: w3030 x3, a b30, one more b24 and an sb30 | +3 W3030; +1 B30; +1 B24; +1 SB30
no sink in there after all | =0 SB30
you know what, leave the laundry out altogether | =0 W3030; =0 B30; =2 B24
but a b12 for the kitchen | +1 B12
# two salespeople talking over each other
(3) W3036, (1) W1836, no, (2) W1836, SB36, (2) DB24, B36 | +3 W3036; +2 W1836; +1 SB36; +2 DB24; +1 B36
she wants doors on one of those db24s, so a b24 | =1 DB24; +1 B24
nope, both drawers, like you had it | =2 DB24; =0 B24
apply
double the 18 uppers | =4 W1836
and a second b36 | +1 B36
make me a picture of it after | then make picture
# a house flipper who haggles
basic run for a flip, b36 b36 sb36 b24, up top 3 of the 3630 and a 2430 | +2 B36; +1 SB36; +1 B24; +3 W3630; +1 W2430
shave it a bit, one less b36 and one less of the 36 uppers | =1 B36; =2 W3630
fifty bucks off | discount $50
he wants a hundred. fine | discount $100
lol now he wants that second b36 again | =2 B36
# tall oven wall
oven wall, double oven cabinet 90 high, 24 pantry base left of it, 18 pantry base right of it, 36 high pantry tops on both | +1 OVD3390; +1 PB245424; +1 PB185424; +1 PW243624; +1 PW183624
ceiling is 8 foot, so the 96 oven cabinet and 42 tops | =0 OVD3390; =0 PW243624; =0 PW183624; +1 OVD3396; +1 PW244224; +1 PW184224
could the right side be 24 too, top and bottom | =0 PB185424; =0 PW184224; +1 PB245424; +1 PW244224
apply
doesn't fit, right side back to the 18s | =1 PB245424; =1 PW244224; +1 PB185424; +1 PW184224
one fridge panel to close off the left end | +1 FRIDGE PANEL 3096
# mumbles, so the AI has to ask
two b24 two db24 an sb36 and four w2436 | +2 B24; +2 DB24; +1 SB36; +4 W2436
take out one of the 24s | ask Which 24 comes out? / B24 / DB24 / W2436
the drawer one | =1 DB24
and an upper too | =3 W2436
nah the upper can stay | =4 W2436
# customer asks for things the shop doesn't have
two b30s, a sink base 36, a b21 and a quartz countertop | +2 B30; +1 SB36; +1 B21
30 high uppers over the b30s, same width, and a range hood | +2 W3030
the b21 should be the trash can one | =0 B21; +1 B18GC
do these come with soft close | -
so that leaves 3 inches, base filler there | +1 BF3
# types in one go, then fixes the name
customer sara kim, w3042 4x, w2442 1x, b30 3, sb36, ls36, 12 pullout for spices | name Sara Kim; +4 W3042; +1 W2442; +3 B30; +1 SB36; +1 LS36; +1 B12POUT
its Sarah with an h | name Sarah Kim
9 inch for the spice thing | =0 B12POUT; +1 B09POUT
look her up in zoho | zoho Sarah Kim
and when thats all on create the estimate in zoho | then create in Zoho
# same on the other side
left of the range b18 db24 b12 and same on the other side | +2 B18; +2 DB24; +2 B12
uppers on the left w1836 w2436 w1236, mirror that on the right | +2 W1836; +2 W2436; +2 W1236
oh there's a window on the right, so nothing up top there | =1 W1836; =1 W2436; =1 W1236
30 by 18 over the range | +1 W3018
some light rail under the uppers | +1 LRM8 ?
# big kitchen, small budget
big one. 6 w3042, 2 w1842, 2 diagonal corner uppers 42 high, 2 ls36, fsb36, 3 db30, 4 b30, and the trash can base | +6 W3042; +2 W1842; +2 WDC244212; +2 LS36; +1 FSB36; +3 DB30; +4 B30; +1 B18GC
twelve percent off the lot | discount 12%
apply
too steep. swap the drawer bases for plain 30s | =0 DB30; +3 B30
leave her one with drawers though | =1 DB30; =6 B30
and 15 percent, not 12 | discount 15%
share the picture with them when it's done | then share picture
# picks up with his own van
w2730 w2730 b27 b27 sb30 b09, delivery 75, all assembled | +2 W2730; +2 B27; +1 SB30; +1 B09; delivery 75; assembled
no delivery, he's got a van | drop delivery
won't fit in the van built, so flat packed please | unassembled
the b09 is useless, lose it and make both b27s b30s | =0 B09; =0 B27; +2 B30
# points at the drawing
four b36 along the wall and four w3636 over them | +4 B36; +4 W3636
one of the bases is the sink | =3 B36; +1 SB36
and the one in the corner's a lazy susan, also 36 | =2 B36; +1 LS36
no upper over the sink, that's the window | =3 W3636
apply
upper in the corner should be a diagonal, same height | =2 W3636; +1 WDC243612
did I say crown already? | -
# two condos on one quote
quote: 2 B30; 1 SB36; 2 W3030; tax exempt; project Cedar Court
add the second condo: b24, b24, sb30, w2430 (2), w3018 | +2 B24; +1 SB30; +2 W2430; +1 W3018
both condos get a b12 too | +2 B12
not the second one, no room | =1 B12
the w3018 goes in the first one as well | +1 W3018
they're not exempt, charge the normal tax | tax default
# showroom guy, customer leaning over the counter
quote: 2 W3030; 1 W2430; 1 SB36; 2 B30; 1 DB18; 1 LS36; delivery 90
lose the drawer base, she wants the trash pull out there instead | =0 DB18; +1 B18GC
and one of the thirty bases goes down to a 27 | =1 B30; +1 B27
hang on, she wants her drawers back, and keep the trash one too | =1 DB18
they've got a pickup so no delivery | delivery 0
apply
ugh, the bottom run is on hold. leave just the sink and the corner down there, uppers are fine | =0 B30; =0 B27; =0 DB18; =0 B18GC
# dictating from the truck, no punctuation
quote: 4 W3036; 2 W1836; 1 WDC243612; 1 SB33; 3 B24; 1 BBC42-18; 6 TK8; discount 5%
okay so the ceilings are higher than we thought all the uppers go to forty two tall same widths | =0 W3036; +4 W3042; =0 W1836; +2 W1842; =0 WDC243612; +1 WDC244212
uh except the corner one leave that at thirty six | =0 WDC244212; =1 WDC243612
and bump the discount up to eight | discount 8%
no the corner has to match or it'll look stupid forty two on that as well | =0 WDC243612; +1 WDC244212
and the boss says the discount stays what it was | drop discount
apply
toe kick four is enough | =4 TK8
# types as little as possible
quote: 6 B30; 2 SB30; 4 W3030; 4 W1530; 2 B18GC; name Ines Varga
4 b30 not 6 | =4 B30
w15s gone | =0 W1530
1 sink base is enough, 1 trash too | =1 SB30; =1 B18GC
w15s back but only 2 | =2 W1530
apply
name's Vargas w an s. Ines Vargas | name Ines Vargas
# an island gets planned and unplanned
quote: 3 W3642; 2 B36; 1 LS33; 1 OVD3396
Now the island. Farm sink in the middle, a 24 drawer base either side of it, microwave drawer at the end | +1 FSB36; +2 DB24; +1 MDB30
and a base end panel on both ends of it | +2 BEP
Hmm. Husband says too much. Everything on the island goes except the sink | =0 DB24; =0 MDB30; =0 BEP
Well it can't float there by itself. Two plain 18s next to it, and the panels come back | +2 B18; =2 BEP
apply
seven percent off if they sign today, so put that on | discount 7%
# apologetic, keeps getting calls from the customer
quote: 1 SB36; 2 B15; 2 B33; 3 W3330; 2 W1530; 1 W3615; 1 CM4; assembly fee 300; phone (508) 555-0117
He's putting them together himself now, so no assembly fee please, and all of them flat pack | assembly fee 0; unassembled
Sorry!! Brother in law bailed on him. We assemble the whole lot after all, three hundred | assembled; assembly fee 300
Over the fridge it says 15 high, that needs to be 18 | =0 W3615; +1 W3618
He's got a new cell, 508 555 0171 | phone (508) 555-0171
apply
crown, he needs three of those in all, and then send him the picture | =3 CM4; then share picture
# passing on what a picky lady says
quote: 2 WG1536; 2 W1536; 1 W3036; 1 WMC2736; 3 B21; 1 SB36
she hates the glass doors now | =0 WG1536
oh I misheard. glass is fine, it's the microwave cabinet she hates | =2 WG1536; =0 WMC2736
plain upper in that hole, same size | +1 W2736
microwave goes down low, one of those drawer ones, in place of one of the 21s | +1 MDB30; =2 B21
apply
and the 21s that are left get a pull out tray, one in each | +2 ROLL-OUT21
# project sales, talks in units and agreed prices
quote: 10 B36; 10 SB36; 10 W3630; 20 W1830; 10 TK8; name Corey Blum; project Harbor Flats; tax exempt
We agreed on 185 apiece for the plain 36 bases. | =10 B36 @185
Units 9 and 10 are out, so eight of everything, and sixteen of the small uppers. | =8 B36; =8 SB36; =8 W3630; =16 W1830; =8 TK8
The 185 was last year's deal, my mistake. Regular price on those. | usual price B36
Unit 10 is back in. | +1 B36; +1 SB36; +1 W3630; +2 W1830; +1 TK8
apply
Their exemption ran out, charge them the usual sales tax. | tax default
And the project should read Harbor Flats Phase 2 | project Harbor Flats Phase 2
# thumbs on a phone, typos everywhere
quote: 1 BBC36-12; 2 DB15; 1 SB33; 1 B09POUT; 2 W2442; 2 W3342; 2 WF3 42; delivery 120
swp the blind cornr for a lazy susn 36 | =0 BBC36-12; +1 LS36
spice pullot shud be the 12 | =0 B09POUT; +1 B12POUT
nvm the 9 was rite | =0 B12POUT; =1 B09POUT
delivry 150 its 3rd floor | delivery 150
1 mor 24 uper n 1 less 33 uper | +1 W2442; =1 W3342
apply
filers 3 not 2 n then read it all bak 2 me | =3 WF3 42; then read back
# haggling out loud
quote: 1 SB30; 1 B30; 1 DB30; 2 W3030; 1 W3018; discount $100
Take that hundred dollar discount away, they got a deal on the floor already | no discount
okay okay, they're making faces. five percent | discount 5%
the thirty with the drawers, they want that as a 36. and the sink base goes up to 36 as well | =0 DB30; +1 DB36; =0 SB30; +1 SB36
Nope, tape measure says no. sink back to thirty, the drawers can stay 36 | =0 SB36; =1 SB30
apply
above the range the 18 high one is too low over the hood, make it the 15 | =0 W3018; +1 W3015
# pantry or no pantry
quote: 1 PB185424; 1 PW183624; 1 PB245424; 1 PW243624; 1 SB36; 2 W3036; 1 W2436
take the pantry off | ask Which pantry? / 18 wide / 24 wide
24 wide, the top part too obviously | =0 PB245424; =0 PW243624
so there's two feet to fill. 24 drawer base and a 24 upper over it, 36 high like the rest | +1 DB24; +1 W2436
she'd rather have the pantry. put it back and lose the two we just put there | =1 PB245424; =1 PW243624; =0 DB24; =1 W2436
and fifty bucks off for their patience | discount $50
# two bathrooms, salesperson reading from notes
quote: 1 V3621; 2 VSD1221; 1 V2421; 1 VSD1521; 2 SHOE
master bath only gets one of the twelve inch drawer units now | =1 VSD1221
guest bath is cancelled, that's the 24 sink cabinet and the 15 with drawers | =0 V2421; =0 VSD1521
ok not cancelled after all. sink cabinet yes, drawers no | =1 V2421
and thirty wide instead of 24 for that one | =0 V2421; +1 V3021
apply
put it under Lorna Dukes, the job is Birch Street Baths | name Lorna Dukes; project Birch Street Baths
# contractor's rep, always in a hurry
quote: 3 W3030; 2 W1230; 1 WBC2730; 1 SB36; 2 B24; 2 DB24; 1 BBC42-18; 5 TK8; 2 SM8
kill all the uppers he's doing open shelves | =0 W3030; =0 W1230; =0 WBC2730
thirty inch floating shelves, the ones ending in O, four of em | +4 BDFF30-O
wife just walked in. uppers stay except the twelves, and only two shelves | =3 W3030; =1 WBC2730; =2 BDFF30-O
no toe kick on this, floor guy brings his own. cash job, hundred fifty off | =0 TK8; discount $150
apply
floor guy brings nothing. 3 toe kicks | +3 TK8
# the house was sold, new customer takes over the quote
quote: 2 B36; 1 SB36; 1 DB24; 2 W3636; 1 W2436; 1 WRC3018; 1 GH30; name Terrence Hale; phone (617) 555-0162; project Dock Road 12
This isn't for Terrence anymore, he sold the place. Take his name and number off | clear name; clear phone
New owner is Mei Tanaka | name Mei Tanaka
She wants his kitchen minus the wine stuff, so no rack and no stemware thing | =0 WRC3018; =0 GH30
Ha, she saw the drawing, the rack is cute, that stays. Not the glass holder | =1 WRC3018
apply
one 36 base fewer, just the plain ones, and when that's in create it in Zoho | =1 B36; then create in Zoho
# wants to start from scratch, then doesn't
quote: 2 B24; 1 SB33; 1 LS36; 3 W2430; 1 W3330; discount 10%
forget all this, they want a completely different kitchen. sink base 36 and four 18 drawer bases, that's it so far | start over; +1 SB36; +4 DB18
and two 36 uppers, 30 tall | +2 W3630
hmm no. don't throw the old kitchen out, these come on top of it | keep quote
only two of the drawer ones then. and that's two sinks now, lose the smaller | =2 DB18; =0 SB33
apply
one 24 upper is plenty, then make me a picture | =1 W2430; then make picture
# one long breath into the microphone
quote: 2 B18; 2 B36; 1 FSB36; 1 W3624; 2 W1842; 2 W3642; 1 FRIDGE PANEL 3096; 2 SP2434.5; delivery 75
ok so um the farm sink is out she's going with a regular sink base same width and of the two eighteens at the bottom one should be a trash cabinet and um the fridge needs a panel on the other side too | =0 FSB36; +1 SB36; =1 B18; +1 B18GC; +1 FRIDGE PANEL 3096
the skins we only need one | =1 SP2434.5
farm sink is back on she found one on sale so the regular one goes out again | =0 SB36; =1 FSB36
all the thirty sixes up top go to thirty three wide but not the one over the fridge that one's right | =0 W3642; +2 W3342
apply
delivery's on us | delivery 0
# special prices for a builder
quote: 4 DB24; 4 B24; 2 B30; 2 SB30; 6 W3036; name Ray Dolan
ray gets the drawer bases at 240 each | =4 DB24 @240
and the sink bases at one sixty | =2 SB30 @160
sorry, sinks are normal price. it's the plain 30 bases he gets at one sixty | usual price SB30; =2 B30 @160
make it five drawer bases, same deal on those | =5 DB24
apply
owner saw it and blew up. no special prices on anything, 6 percent off the total and that's it | usual price DB24; usual price B30; discount 6%
# thinks in left and right
quote: 1 OVD3390; 1 PB245424; 1 PW243624; 1 SB36; 1 DB30; 1 W3036; 1 W1536
The 15 and the 30 upper, they want the same again on the other side of the window | +1 W1536; +1 W3036
and on the other side of the ovens a pantry like the one that's there, top and bottom | +1 PB245424; +1 PW243624
that eats the whole wall. both pantries 18 wide instead | =0 PB245424; =0 PW243624; +2 PB185424; +2 PW183624
mm, the first one can stay 24. only the new one is 18 | =1 PB245424; =1 PW243624; =1 PB185424; =1 PW183624
apply
skip the narrow pantry altogether. and the oven cabinet is the 96 high one | =0 PB185424; =0 PW183624; =0 OVD3390; +1 OVD3396
# apartment building, units come and go
quote: 8 B24; 4 SB30; 8 W2430; 4 W3018; 4 B12; 12 TK8; project Tanner Court; tax none
they're doing two apartments instead of four, so half of everything | =4 B24; =2 SB30; =4 W2430; =2 W3018; =2 B12; =6 TK8
landlord says three. so three sink bases, and the rest to match | =6 B24; =3 SB30; =6 W2430; =3 W3018; =3 B12; =9 TK8
the skinny bases should have drawers, same width | =0 B12; +3 DB12
and there IS tax on this, six and a quarter | tax 6.25%
apply
guess what, fourth apartment is back. same as the others | +2 B24; +1 SB30; +2 W2430; +1 W3018; +1 DB12; +3 TK8
# asks for things we don't sell
quote: 1 SB33; 2 B27; 1 DB27; 2 W2736; 1 W3336; 1 WEC1236
can you throw in a dishwasher and a faucet | -
worth a try lol. another one of the 27 with drawers | +1 DB27
and roll outs in the plain 27s, two in each | +4 ROLL-OUT27
one in each, they're counting pennies | =2 ROLL-OUT27
the end cabinet up top, lose that, just an end panel there, same height | =0 WEC1236; +1 WEP1236
apply
perfect, that's what they want. thanks | -
# chatty, customer interrupts
quote: 3 B30; 1 B15; 1 SB36; 3 W3030; 1 W1530; 2 BF3; name Olu Adeyemi; delivery 90; discount 5%
he's asking if maple is harder than birch, give me a sec | -
ok where were we. the fifteens become eighteens, top and bottom | =0 B15; +1 B18; =0 W1530; +1 W1830
so then no fillers | =0 BF3
well, one filler, walls are never straight | =1 BF3
delivery to Worcester is 140 | delivery 140
he's not happy about that, leave the delivery like it was | drop delivery
# corner trouble
quote: 1 LS33; 1 WDC243012; 1 SB30; 2 B21; 2 W2130; 1 W3030
lazy susan out, blind corner in, the 42. and blind up top too | =0 LS33; +1 BBC42-18; =0 WDC243012; +1 WBC2730
no, up top the diagonal was nicer | =0 WBC2730; =1 WDC243012
with the glass door for it | +1 WDCG2430
and it's the 36 blind for the bottom, 42 won't clear the door frame | =0 BBC42-18; +1 BBC36-12
apply
still tight. one of the 21s has to go, and the one above it as well | =1 B21; =1 W2130
# likes his follow-ups, then cancels them
quote: 5 W3042; 1 W3024; 4 B30; 1 SB36; 1 DB36; 2 CM4; name Gail Prentiss
One less of the 42 high ones, then make the picture | =4 W3042; then make picture
Don't need the picture, she's seen enough pictures | drop then make picture
All the plain lowers get drawers instead of doors, same width | =0 B30; +4 DB30
Just half of them, the other two stay the way they are | =2 DB30; =2 B30
apply
Add light rail, however much that takes, and save me a copy afterwards | +1 LRM8 ?; then save copy
Forget the light rail. Copy yes | =0 LRM8
# didn't ask the manager first
quote: 2 DB21; 1 DB36; 1 SBA42; 2 W2142; 2 W3642; 1 WDC244212; phone (413) 555-0188; assembly fee 180
that diagonal sink at 42 is a monster, 36 please | =0 SBA42; +1 SBA36
assembly is two twenty now | assembly fee 220
hm I should have asked first, leave the assembly be | drop assembly fee
both 36 uppers out and one 30 in, same height | =0 W3642; +1 W3042
apply
better make that thirty a pair. and the phone is wrong, it ends in 0118 | +1 W3042; phone (413) 555-0118
# English is his second language
quote: 2 B33; 1 SB33; 1 B09; 2 W3342; 1 W0942; 1 SHOE
Please the nine inch cabinets out, up and down | =0 B09; =0 W0942
In this place we put fillers of three inch, one down and one up, up is the 42 | +1 BF3; +1 WF3 42
No, down is a hole too big. Down I want again the nine and no filler | =1 B09; =0 BF3
Of the two normal 33 down, one is changed for a 30 with drawers | =1 B33; +1 DB30
apply
Customer is Joaquim Reis, he is reseller, he has the paper so he is tax exempt | name Joaquim Reis; tax exempt
# kitchen designer, speaks in full sentences
quote: 2 W1542; 3 W3042; 1 WMC2742; 1 WEOS42; 2 DB15; 2 DB30; 1 SB36; 1 LS36; 1 BES09
Clear the uppers, only the microwave cabinet and the open end shelf survive. | =0 W1542; =0 W3042
Below the counter, one of each drawer base will do instead of two. | =1 DB15; =1 DB30
Let's put a single 30 back to the left of the microwave. | =1 W3042
And its twin on the right. | +1 W3042
apply
The client's soffit is lower than drawn, so whatever is left up there becomes 36 high. | =0 W3042; +2 W3036; =0 WMC2742; +1 WMC2736; =0 WEOS42; +1 WEOS36
# re-measuring while talking
quote: 1 B12; 2 B18; 1 B36; 1 SB36; 2 W1836; 3 W3636; 1 TOUCHUP KIT
another 18 base, makes three | +1 B18
and another one above it | +1 W1836
they measured again, we're a foot short at the bottom. so the 12 goes | =0 B12
or no, make the plain 36 base a 24 and she keeps her 12 | =0 B36; +1 B24; =1 B12
apply
two touch up kits, they have kids. and a sample door to take home | =2 TOUCHUP KIT; +1 SAMPLE DOOR
# manager going over a new hire's quote
quote: 2 SB36; 4 B30; 4 W3030; 2 W3012; 1 PAINT; discount 20%; assembly fee 400; delivery 150
Who gave them 20? Twelve, tops | discount 12%
two sink bases in one kitchen? one. and what's paint doing on here, out | =1 SB36; =0 PAINT
kid tells me it's two kitchens. fine, two sinks | =2 SB36
they've got their own crew and a truck, so assembly and delivery both come off | assembly fee 0; delivery 0
apply
truck's in the shop. delivery back on at 150 | delivery 150
# vague, has to be asked
quote: 2 B24; 2 DB24; 1 SB36; 2 W2436; 2 W3036; 1 W3618; phone (781) 555-0140
take off one of the 24s | ask Which 24? / plain base / drawer base / upper
drawer base | =1 DB24
and the thirties come down to 27 | =0 W3036; +2 W2736
you know what, the drawers are needed, it's a plain base that goes | =2 DB24; =1 B24
apply
call the project Quarry Lane | project Quarry Lane
the short one over the fridge should be 24 high, and save the picture after that | =0 W3618; +1 W3624; then save picture
# second thoughts about the wine rack
quote: 1 WRC3018; 4 W2430; 2 W3630; 2 B36; 2 B24; 1 SB33; discount $75; name Sofie Lund
wine rack's out, she quit drinking. regular 30 by 18 upper there | =0 WRC3018; +1 W3018
one of each of the plain bases, not two | =1 B36; =1 B24
undo that last bit | =2 B36; =2 B24
lol she wants the rack back, for towels. so not that new upper, and one less of the 24 uppers | =1 WRC3018; =0 W3018; =3 W2430
apply
the 75 off was only good til friday so that's gone | no discount
# finishing touches before it goes to the planner
quote: 1 SB36; 2 DB18; 1 B30; 1 BEC24; 3 W3636; 1 W1836; 2 WF3 36; 1 TLR8
the end cabinet at the bottom comes off and a base end panel goes on | =0 BEC24; +1 BEP
two 36 uppers instead of three, and two 18s | =2 W3636; =2 W1836
those were right the first time, both of them. don't listen to me | =3 W3636; =1 W1836
the fillers are too short, one of the 96 ones instead, we'll cut it | =0 WF3 36; +1 WF3 96
and over to Plandrel with it once it's in | then Plandrel
apply
light rail is the traditional one, she wants the plain | =0 TLR8; +1 LRM8
# hurried man at the counter, dictated without punctuation
ok quick one three thirty inch bases two twenty four bases and a thirty six sink base | +3 B30; +2 B24; +1 SB36
make it two of the thirties and put in a lazy susan the thirty six | =2 B30; +1 LS36
uppers thirty high two thirties one twenty four | +2 W3030; +1 W2430
wait the sink is a thirty three | =0 SB36; +1 SB33
delivery eighty five and read it all back to me when it's in | delivery 85; then read back
# rambling woman, dictated, thinks out loud
so they have this galley it's pretty narrow and on the window side she wants a sink base a thirty and then a twenty one on each side of it just regular with doors and the dishwasher but that's theirs they have that | +1 SB30; +2 B21
and the other side same thing without the sink so two more of the twenty ones and in the middle I think a thirty yeah a thirty with drawers | +2 B21; +1 DB30
hmm now she's saying the ones by the sink should be drawers too the twenty ones I mean but only the two by the sink | =2 B21; +2 DB21
no you know what leave those with doors like they were | =4 B21; =0 DB21
and her name is Marguerite Olsen and I had the phone here somewhere six one seven five five five oh one four two | name Marguerite Olsen; phone (617) 555-0142
# formal gentleman, typed
quote: 4 W3036; 2 B36; 1 SB36; discount 5%; delivery 120; name Harold Finch; project Birch Street
Kindly increase the discount to eight percent and remove the delivery charge, the client will collect | discount 8%; delivery 0
Please also add two base end panels | +2 BEP
On reflection the discount should remain as it was before | drop discount
The project is to be called Birch Street Annex | project Birch Street Annex
apply
Would you now save a copy of this quotation | then save copy
# young guy, many typos, typed with one thumb
2 b36 1 b18 n a trahs can cabnet | +2 B36; +1 B18; +1 B18GC
wal cabs 2 of the 3630 an 1 1830 | +2 W3630; +1 W1830
shoot ment 42 high fro all the wall ones | =0 W3630; =0 W1830; +2 W3642; +1 W1842
adn crown, 3 pcs of teh 4 inch | +3 CM4
discuont 12 prcent and no tax on tihs one | discount 12%; tax none
# man who speaks English as a second language, dictated
hello I need please for customer five base cabinet of twenty four inch and one for the sink thirty six | +5 B24; +1 SB36
sorry five is too many only three | =3 B24
and on the wall same wide like the base twenty four but tall forty two also three piece | +3 W2442
for the wall ones I promise him one hundred forty each | =3 W2442 @140
he build everything himself at home so all come flat in the box | unassembled
# saleswoman who talks to the customer at the same time, dictated
okay so you said the pantry goes next to the fridge right yeah so one pantry | +1 PB185424 ?
oh the wide one you were thinking twenty four okay twenty four then | =0 PB185424; +1 PB245424
and do you want panels on the fridge both sides yeah okay fridge panels both sides | +2 FRIDGE PANEL 3096
no ma'am the paint color on your walls is up to you I can't help with that one | -
what was your name again Elena Petrakis okay great | name Elena Petrakis
let's make a picture so you can see how it looks | then make picture
# old installer behind the counter, trade slang, dictated
quote: 2 B30; 1 LS33; 3 W3030; tax 6.25%
gimme a blind corner the forty two in place of that susan | =0 LS33; +1 BBC42-18
and a couple three inch fillers for the base run | +2 BF3
kill one of them uppers and make it a twenty four | =2 W3030; +1 W2430
slap the toe kick on it | +1 TK8 ?
forget the toe kick he's got some left in the truck | =0 TK8
# hurried woman, typed in shorthand
6 w3042 2 w1542 4 b30 1 sb33 dlvry 75 | +6 W3042; +2 W1542; +4 B30; +1 SB33; delivery 75
apply
swap 1 b30 for a db30 | =3 B30; +1 DB30
dlvry free after all | delivery 0
$150 off | discount $150
text her the pic after | then share picture
# rambling man, dictated, the customer came back with new plans
quote: 3 B24; 2 W2430; 1 SB30; name Luis Ferrer
so Luis is back and it turns out the wall is coming down so everything we had on here is out we start from scratch and it's four thirty six bases and a farm sink | start over; +4 B36; +1 FSB36
and there's an island now that would be a pair of thirty inch drawer bases and besides those the one base that has the microwave drawer | +2 DB30; +1 MDB30
oh hang on he says the old list is still good that's for his rental so keep what was on there and the new stuff goes on top of it | keep quote
and we bring him all of it in one go that's two hundred for the delivery | delivery 200
# formal lady, typed, bathrooms
I require a vanity for a guest bathroom, thirty six by twenty one, the one with drawers on the left | +1 VSD3621L
Would you please make that the right side | =0 VSD3621L; +1 VSD3621R
And a second one just like it for the upstairs bath | +1 VSD3621R
Please fetch the customer from Zoho, Anand Rao | zoho Anand Rao
He holds an exemption certificate, so he is tax exempt | tax exempt
On second thought that certificate has expired, leave the tax alone | drop tax
# young guy with typos, a quote from last week
quote: 5 B30; 2 B15; 1 SB36; discount 15%; assembly fee 250; name Bo Lind
tkae the discunt off hes not a contracter | no discount
and assmbly is 300 not 250 | assembly fee 300
teh b15s shoud be drawers | =0 B15; +2 DB15
adn one mroe of those | +1 DB15
lol no i ment one more b30, not the drawrs | =2 DB15; +1 B30
wrong name on it btw, jsut take it off | clear name
# woman who speaks English as a second language, typed
quote: 2 W3636; 2 B36; 1 B18
please take away one of the thirty six | ask Which 36? / wall cabinet / base cabinet
the base | =1 B36
and put there one with drawers, same wide | +1 DB36
thank you is very good | -
now you make the picture for the customer | then make picture
# salesman bargaining with a customer who stands there, dictated
two of the thirty inch bases yeah with the doors like the one you're leaning on | +2 B30
tell you what I can do those at three forty each if you take both today | =2 B30 @340
and do you want the trays inside that pull out yeah one in each okay | +2 ROLL-OUT30
no no the trays are the normal price it's only the cabinets that are special | -
alright he wants to sleep on it so the cabinets go back to the regular price | usual price B30
# hurried man, typed, next customer already waiting
quote: 3 W2736; 3 B27; tax none; name Gil Soto
next one is here, throw out whats on there. 3 b30 1 sb36 | start over; +3 B30; +1 SB36
all assembled, 220 for that | assembled; assembly fee 220
Rita Voss, normal tax | name Rita Voss; tax default
give her the discount i promised | ask How much is the discount? / 5% / 10% / 15%
10 | discount 10%
into zoho when its done | then create in Zoho
# rambling woman, dictated, goes wall by wall
okay let me think the long wall that's three of the thirty sixes up top and they're thirty six high | +3 W3636
then in the corner one of the diagonal ones upper same height obviously | +1 WDC243612
below on the long wall it's the same widths again so thirty six three times but the middle one is the sink | +2 B36; +1 SB36
oh and up top I said three but there's the stove hood so one of those goes away and instead it's a little one thirty by eighteen | =2 W3636; +1 W3018
what did I say for the corner was that thirty six high too | -
right so that corner one gets a glass door | +1 WDCG2436
# formal gentleman, dictated
quote: 2 SB33; 4 B24; project Harbor View; name Janet Cole; phone (508) 555-0177
kindly replace both sink bases with farm sink bases | =0 SB33; +2 FSB36
the telephone number is no longer valid please delete it | clear phone
nor does this belong to Harbor View any longer it has no project name for now | clear project
mrs Cole has remarried her name is now Janet Whitcomb | name Janet Whitcomb
the delivery will be one hundred and ten dollars | delivery 110
# girl with typos, typed while on the phone
dbl oven cabnet 90 tall n 2 spice pullots the 12s | +1 OVD3390; +2 B12POUT
ceilng is highr then i thougt so the 96 one | =0 OVD3390; +1 OVD3396
only 1 spcie | =1 B12POUT
tehy want taht smaller, a 9 | =0 B12POUT; +1 B09POUT
also a dishwaser and a toch up kit | +1 TOUCHUP KIT
# woman who speaks English as a second language, dictated
quote: 4 B30; 4 W3030; delivery 60
the ones up must be six and the ones down stay the same | =6 W3030
no sorry I say it wrong way the down ones are six and up stay how it was | =4 W3030; =6 B30
the delivery is for free because he is neighbor | delivery 0
ah my boss say no free it is sixty like before | delivery 60
the customer is called Tunde Oyelaran | name Tunde Oyelaran
# saleswoman with a family at the desk, dictated
okay so the island you want three thirty inch bases on this side and three on the back so six all together | +6 B30
and the ends you want those decorative panels right one on each end twenty four by thirty four and a half | +2 DP2434.5
sweetie please don't climb on that | -
mom doesn't like the fancy ones so just the plain skin panels on the ends same size | =0 DP2434.5; +2 SP2434.5
and you wanted the trash hidden sure so one of those thirties turns into the trash can cabinet | =5 B30; +1 B18GC
# old installer, trade slang, quickly typed
thirties up and down, 4 each, 30 high up top | +4 B30; +4 W3030
sinks in the middle so lose a base and throw in a 30 sink | =3 B30; +1 SB30
2 sticks of scribe and 2 sticks of shoe | +2 SM8; +2 SHOE
better make the scribe 4 | =4 SM8
he pays cash, knock a hundred off | discount $100
ah make it one fifty | discount $150
# hurried woman, typed, a quote with two pantries
quote: 1 PB185424; 1 PB245424; 3 B21
lose the pantry | ask Which pantry? / 18 wide / 24 wide
18 wide | =0 PB185424
b21s all to 24 | =0 B21; +3 B24
apply
need a b21 after all, on top of the 24s | +1 B21
save the pic | then save picture
# rambling man, dictated, husband and wife disagree
quote: 2 B33; 2 W3330; discount 10%
so he asked me can we put them together for him and I said sure so all the cabinets assembled | assembled
and we charge for that I think it was one eighty yeah one eighty for the assembly | assembly fee 180
now the wife says her brother does this for a living so forget what I said about assembled and forget the charge for it too | drop assembled; drop assembly fee
but they do want a third one of the lowers and the discount they have is fine | +1 B33
did I do the uppers thirty high yes I did okay good | -
# formal lady, dictated, for a designer
quote: 1 LS36; 3 B18; 2 W1836; name Owen Marsh
please add a blind corner wall cabinet thirty six high and two wall fillers three by thirty six | +1 WBC2736; +2 WF3 36
the customer would rather have a diagonal corner up there than the blind one the height is the same | =0 WBC2736; +1 WDC243612
in that case the fillers are not needed | =0 WF3 36
and once that is done kindly send it over to Plandrel | then Plandrel
# young guy with typos, two bathrooms
vanty sink 30 n a drwer one 15 | +1 V3021; +1 VSD1521
x2, its for 2 bathrms | =2 V3021; =2 VSD1521
one bath is tiny so a 24 there insted of teh 30, 21 deep | =1 V3021; +1 V2421
projct is Maple Court and custmer Jo Brandt 7815550119 | project Maple Court; name Jo Brandt; phone (781) 555-0119
tax 7% | tax 7%
nope 6.25 | tax 6.25%
# man who speaks English as a second language, dictated, two apartments
I have two apartment the same and each one need a cabinet for above the refrigerator thirty six wide eighteen high and deep twenty four | +2 W361824
also for each one pantry of twenty four | +2 PB245424
after you make me the picture | then make picture
ah no need the picture he see it already in the shop | drop then make picture
the second apartment have no place for pantry so only one | =1 PB245424
# salesman who talks to the customer at the same time, dictated
let me pull you up in Zoho what's the name Kim Tran okay Kim Tran | zoho Kim Tran
and it's the laundry room so two uppers thirty by thirty and a thirty inch sink base below | +2 W3030; +1 SB30
oh you never bought from us okay then you're not in there so never mind Zoho I'll just put your name on it | drop zoho; name Kim Tran
you want them up to the ceiling sure the forty two high ones then | =0 W3030; +2 W3042
and a good number for you nine seven eight five five five oh one six three perfect | phone (978) 555-0163
# hurried man, typed, scraps his first try
4 b24, 2 b12, 1 sb30, 5 w2436, del 95 | +4 B24; +2 B12; +1 SB30; +5 W2436; delivery 95
scrap the cabs except the sink. 3 b27 | =0 B24; =0 B12; =0 W2436; +3 B27
same count uppers, 27 too, 36 h | +3 W2736
hes got a truck, no del | drop delivery
10% off | discount 10%
5 i mean | discount 5%
# old installer, dictated, haggles over a price
quote: 6 W3030; 6 B30; 1 SB36; discount 10%; tax exempt
them thirty inch bases are one ninety apiece for this fella | =6 B30 @190
and he don't get the ten percent on top of that | no discount
give him two more of them bases | +2 B30
he ain't exempt no more so charge him the regular tax | tax default
nah he's being difficult put the bases back to book price and he can have his ten percent again | usual price B30; discount 10%
# rambling woman, dictated, a church kitchen
so this is for the church you know the big one and we'll call the project Saint Brendan Hall and they need ten base cabinets thirty six wide it's a huge kitchen | project Saint Brendan Hall; +10 B36
the pastor would like half of them with drawers | =5 B36; +5 DB36
and uppers but only over the ones with doors thirty six wide thirty high one over each | +5 W3630
they're tax exempt of course being a church | tax exempt
okay now he wants it like I first had it all ten with doors and no drawer ones but the uppers stay how they are | =10 B36; =0 DB36
and when it's in share the picture with him | then share picture
# formal gentleman, typed, finishing touches
quote: 3 W3042; 2 W1542; 4 B30; delivery 95; assembly fee 200; name Ruth Adler; project Elm Lodge
Please add the four inch crown molding for the wall cabinets | +2 CM4 ?
And three pieces of the traditional light rail | +3 TLR8
The two narrow wall cabinets are to have glass doors | +2 WG1542
The assembly fee is waived | assembly fee 0
apply
One piece of light rail will not be needed, kindly make it two | =2 TLR8
# a remodeler at the counter, typed fast
ok 3 b24 2 b30 and a 36 sink base | +3 B24; +2 B30; +1 SB36
uppers 3 w2430 and 2 w3030 | +3 W2430; +2 W3030
make it 4 of the 24 bases | =4 B24
he wants it delivered, 85 | delivery 85
apply
sory no delivery hes picking it up himself | delivery 0
# homeowners with a sketch, dictated without punctuation
they need a thirty six inch sink base two eighteen inch drawer bases and a lazy susan the thirty six | +1 SB36; +2 DB18; +1 LS36
actually their corner is tight so the thirty three lazy susan | =0 LS36; +1 LS33
and three wall cabinets thirty wide forty two high | +3 W3042
no sorry thirty six high | =0 W3042; +3 W3036
her name is Carol Whitman | name Carol Whitman
# a landlord with identical flats
four units, all the same. each one gets a sb30, a b24 and two w2430 | +4 SB30; +4 B24; +8 W2430
he says it's five units now | =5 SB30; =5 B24; =10 W2430
15 percent off since he's taking that many | discount 15%
apply
one of the flats has no room for the b24, give that one a b18 | =4 B24; +1 B18
project is Garfield Street Flats | project Garfield Street Flats
# a school's art room, the teacher is at the desk
it's for an art room, 6 b36 and 6 w3630 | +6 B36; +6 W3630
two of the bases have to be sb36 | =4 B36; +2 SB36
they're tax exempt | tax exempt
apply
put it under Lincoln Middle School, that's the customer name | name Lincoln Middle School
and they want everything assembled | assembled
forget the assembled part, I'll ask them first | drop assembled
# a contractor comes back for more
quote: 4 B30; 2 W3030; 1 SB36; name Rick Alvarez
Rick's back, needs two more b30 and a 3 inch base filler | +2 B30; +1 BF3
and another w3030 | +1 W3030
scratch the filler, he's got one in the truck | =0 BF3
give him 5 percent off | discount 5%
apply
ok make it 8 percent | discount 8%
# a remodeler takes off one wall cabinet, not saying which
quote: 2 W3030; 2 W3630; 1 B30
take out one of the wall cabinets | ask Which wall cabinet? / W3030 / W3630
the 36 | =1 W3630
and add a w1230 in that spot | +1 W1230
apply
the other 36 can go too | =0 W3630
# a builder who has agreed on prices
ten b30 at 120 each | +10 B30 @120
and five w3030 at 95 | +5 W3030 @95
sorry the b30s are 125 | =10 B30 @125
apply
regular price on the w3030s, I wasn't supposed to do that | usual price W3030
and he needs 12 of the b30 now | =12 B30
# two bathrooms, short answers
master bath, 36 inch vanity with drawers | ask Left or right? / left / right
left | +1 VSD3621L
kids bath gets a plain vanity, 24 by 21 | +1 V2421
make the kids one a 30 | =0 V2421; +1 V3021
her phone is 617 555 0188 | phone (617) 555-0188
# a homeowner trims what was quoted last week
quote: 3 B24; 3 W2430; 1 LS36; 1 PB245424; discount 10%; delivery 120
they don't want the pantry anymore | =0 PB245424
put a b24 and a w2430 there instead | +1 B24; +1 W2430
and no delivery, her brother has a truck | delivery 0
apply
take the discount off too, I have to ask my boss first | no discount
# a man who pays in cash, or maybe not
two db24, one db30 and the trash can cabinet | +2 DB24; +1 DB30; +1 B18GC
knock off fifty bucks | discount $50
wait no discount, he's paying by card | drop discount
4 pieces of the 2 inch crown | +4 CM2
5 to be safe | =5 CM2
# the quote goes from mother to son
quote: 2 SB33; 4 B15; name Joan Pratt; phone (508) 555-0171
this isn't Joan's anymore, it's for her son, Kevin Pratt | name Kevin Pratt
I don't have his number yet so take hers off | clear phone
and he only needs one sink base | =1 SB33
apply
ok got his number, 508 555 0116 | phone (508) 555-0116
# a couple with a new plan from their architect
quote: 5 B30; 5 W3030; 1 SB36
forget everything on there, start over with 2 b36, a sb30 and 3 w3630 | start over; +2 B36; +1 SB30; +3 W3630
and the microwave drawer base | +1 MDB30
oh wait, they want to keep the old stuff too and just add these | keep quote
apply
so how many b36 is that now? | -
one more of those then | +1 B36
# a handyman with one straight run
three b30 a b15 and a sb36 all in a row | +3 B30; +1 B15; +1 SB36
add the toekick | +1 TK8 ?
and a base end panel for each end | +2 BEP
only one end, the other side's against the wall | =1 BEP
no toe kick, he makes his own | =0 TK8
# the ceiling is higher than they thought
four w3036, two w1836 and a diagonal corner one | +4 W3036; +2 W1836; +1 WDC243612 ?
they just measured again, all of those in 42 high | =0 W3036; =0 W1836; =0 WDC243612; +4 W3042; +2 W1842; +1 WDC244212
one more of the 18s | +1 W1842
apply
and crown, the 4 inch, six pieces | +6 CM4
# a landlord who sold a flat
quote: 6 B24; 6 SB30; 12 W2430; discount 10%; delivery 150; project Mill Street
that was for six flats but he sold one, so it's five now | =5 B24; =5 SB30; =10 W2430
the discount stays | -
delivery is 130 then | delivery 130
apply
share the picture with him | then share picture
# a lady with a farm sink, two drawer bases on the quote
quote: 1 FSB36; 1 DB18; 1 DB30; 2 W3036
change the drawer base to a 24 | ask Which drawer base? / the 18 / the 30
the 18 | =0 DB18; +1 DB24
she also wants one of those spice pullouts, the 9 inch | +1 B09POUT
no the 12 | =0 B09POUT; +1 B12POUT
apply
put her name on it, Denise Falco | name Denise Falco
# cabinets for a garage
5 b18 for a guy doing his garage | +5 B18
and 5 w1830 over them | +5 W1830
he wants them all assembled | assembled
assembly fee is 150 | assembly fee 150
apply
he'll put them together himself now, so all unassembled and no assembly fee | unassembled; assembly fee 0
# two sides of a galley kitchen
left wall is two b24 and a db18 | +2 B24; +1 DB18
same on the right | +2 B24; +1 DB18
except on the right no drawers, a plain b18 there | =1 DB18; +1 B18
and a 33 sink base under the window | +1 SB33
apply
he wants the whole thing twice, his brother has the same kitchen | =8 B24; =2 DB18; =2 B18; =2 SB33
# a salesman who types hardly anything but codes
b12 b15 b18 one each | +1 B12; +1 B15; +1 B18
w1230 w1530 w1830 too | +1 W1230; +1 W1530; +1 W1830
2 each of the walls | =2 W1230; =2 W1530; =2 W1830
b12 out | =0 B12
apply
b15 out too | =0 B15
# a church kitchen without the certificate
quote: 2 B36; 1 SB36; 3 W3630
this goes to a church, tax exempt | tax exempt
two more of the uppers | +2 W3630
apply
they can't find their certificate so put the normal tax back on | tax default
name is Grace Chapel | name Grace Chapel
# a small laundry room
two w2430 for a laundry room | +2 W2430
and a sink base | +1 SB36 ?
30 is enogh for the sink | =0 SB36; +1 SB30
one 3 by 30 wall filler | +1 WF3 30
better make it two fillers | =2 WF3 30
# a contractor reads out his list
heres his list 2 b12 4 b24 1 b33 1 sb33 1 ls36 2 w1236 4 w2436 1 w3336 | +2 B12; +4 B24; +1 B33; +1 SB33; +1 LS36; +2 W1236; +4 W2436; +1 W3336
he counted wrong, its 3 b24 and 3 w2436 | =3 B24; =3 W2436
and a w3618 over the fridge | +1 W3618
with a fridge panel on each side | +2 FRIDGE PANEL 3096
apply
the one over the fridge should be the 24 deep one, same size otherwise | =0 W3618; +1 W361824
# a customer who minds the spelling
quote: 1 PB185424; 2 B27; name Steve Marsh; project Marsh Kitchen
it's Stephen, not Steve | name Stephen Marsh
and call the project Marsh Beach House | project Marsh Beach House
swap the pantry for the 24 wide one | =0 PB185424; +1 PB245424
hmm no, leave the pantry the way it was | =0 PB245424; =1 PB185424
# vanities for rentals
he's got rentals and wants 3 vanities, the 24 by 18 | +3 V2418
one more for the basement | +1 V2418
I told him 140 apiece | =4 V2418 @140
apply
and 5 percent off on top of that | discount 5%
never mind the 5 percent, my manager says no | drop discount
# husband and wife who disagree
two w1842 and glass doors for both | +2 W1842; +2 WG1842
glass in only one of them | =1 WG1842
they'd like a wine rack | +1 WRC3018
he says no wine rack | =0 WRC3018
she says yes, put it back | +1 WRC3018
# a man who thinks we carry everything
one farm sink base, a b24, a b30 and a quartz countertop | +1 FSB36; +1 B24; +1 B30
do we have handles? he needs 12 | -
ok then just a touch up kit | +1 TOUCHUP KIT
and two b30 not one | =2 B30
apply
delivery 95 | delivery 95
# a returning customer who is in Zoho
quote: 2 B30; 2 W3030; 1 SB30
she's in Zoho already, Linda Moreau, pull her up | zoho Linda Moreau
and one more b30 | +1 B30
apply
make a picture of it for her | then make picture
oh and it should be three w3030 | =3 W3030
no picture, she already left | drop then make picture
# the manager of an apartment building
8 sb30 8 b18 and 16 w1830 | +8 SB30; +8 B18; +16 W1830
delivery 200 | delivery 200
make the delivery 120 | delivery 120
no delivery after all, he's got a van | drop delivery
Tony Russo, 781 555 0142 | name Tony Russo; phone (781) 555-0142
# an island, seen from both sides
island is three db24 in front and two b24 on the back | +3 DB24; +2 B24
the back ones should be b18 | =0 B24; +2 B18
should there be base fillers too? | ask Add 3 inch base fillers? / yes, one / yes, two / no
yes, two | +2 BF3
apply
one less of the drawer bases | =2 DB24
# a contractor from out of state goes through his quote
quote: 2 B30; 1 B15; 1 SB36; 2 W3030; 1 W1530; 1 SAMPLE DOOR
he doesn't need the 15s, not the base and not the wall | =0 B15; =0 W1530
and no sample door, he has one | =0 SAMPLE DOOR
the 30s should all be 33 | =0 B30; =0 W3030; +2 B33; +2 W3330
only the bases, the uppers stay 30 | =0 W3330; =2 W3030
apply
he's in Connecticut so tax is 6.35 percent | tax 6.35%
# Rick, 48, ex-carpenter, clipped trade talk, galley kitchen off a napkin
two thirties and a twenty four on the bottom, thirty six sink, lazy in the corner, the big one | +2 B30; +1 B24; +1 SB36; +1 LS36
uppers same widths over the thirties and the twenty four, thirty six high | +2 W3036; +1 W2436
scratch the lazy, he's got a dishwasher going there | =0 LS36
no hang on, dishwasher's the other side. lazy back in but the 33 | +1 LS33
and lose one of the thirties, top and bottom | =1 B30; =1 W3036
# Marge, 61, thirty years on the floor, talks half to the customer
quote: 3 W3042; 2 B30; 1 SB36; discount 10%; delivery 90; name Helen Brandt
Oh you're picking it up yourselves, your brother has the truck, lovely, so we don't need the delivery then | delivery 0
And Helen dear, it's Brandt with a d-t? Good, then we have it right. | -
Now that third upper, the one by the window, that goes, there's no room for it | =2 W3042
His truck is in the shop? Oh for heaven's sake. Delivery back on, same as it was | delivery 90
# Deshawn, 27, types with his thumbs
3 b24 2 b18 n a 33 snk base | +3 B24; +2 B18; +1 SB33
wait she said drawers not doors on the 18s | =0 B18; +2 DB18
15% off shes a repeat | discount 15%
boss says 10 max lol | discount 10%
apply
k she wants the 24s as drawers too. all but one | =1 B24; +2 DB24
# Ingrid, 39, kitchen designer, reads corrections off a marked-up plan
quote: 1 BBC42-18; 2 DB36; 1 FSB36; 4 W3642; 2 WF3 42; project Aldous Residence
The farm sink is cancelled. Standard sink base, same width. | =0 FSB36; +1 SB36
Two of the four W3642 become W1842, and each of those gets its glass door. | =2 W3642; +2 W1842; +2 WG1842
Revert the glass. Plain doors there. | =0 WG1842
The project is Aldous-Reyes Residence, hyphenated. | project Aldous-Reyes Residence
Wall fillers: three, not two. | =3 WF3 42
# Tomasz, 55, was an installer, drops his articles
customer wants five base thirty, no sorry, four base thirty and one base fifteen | +4 B30; +1 B15
we put all together in our shop, and it cost him 300 for this | assembled; assembly fee 300
he says too much, he has hands. so flat boxes, all of it, and no fee | unassembled; drop assembly fee
and the fifteen, make it pullout for spice. twelve is biggest we have, yes? so twelve | =0 B15; +1 B12POUT
# Priya, 33, dictates without punctuation
quote: 2 B36; 1 SB36; 2 W3636; 1 FRIDGE PANEL 3096; name Owen Tate; phone (508) 555-0177
okay so for owen the two thirty six bases change one of them to a thirty three because the range is wider than he thought | =1 B36; +1 B33
his number is wrong it ends in one seven one not one seven seven | phone (508) 555-0171
and a second fridge panel for the other side | +1 FRIDGE PANEL 3096
no sorry the other side is a wall so just the one panel | =1 FRIDGE PANEL 3096
apply
okay send him the picture of it | then share picture
# Lou, 70, owns the place, haggles out loud
Six of the W3030 at a hundred forty apiece, that's for my friend here | +6 W3030 @140
Ah he's twisting my arm. One thirty | =6 W3030 @130
And three B24. Those at the regular price, I gotta eat | +3 B24
My wife heard that. Put the uppers back to what the book says | usual price W3030
Fine, fifty bucks off the whole thing and we shake | discount $50
# Cassie, 23, second week on the job
quote: 2 V3021; 1 VSD1221; discount 5%
um can you take off the vanity | ask Which vanity? / 30 x 21 sink cabinet / 12 x 21 with drawers
the drawers one | =0 VSD1221
oh no she meant she wants MORE drawers sorry. so put it back and one more of it | =2 VSD1221
is 5 percent the most i can give | -
ok shes happy with 5. its for Gwen Sorrell | name Gwen Sorrell
# Rick, an island that keeps shrinking
island. three drawer 30s, trash pullout, micro drawer, two base end panels | +3 DB30; +1 B18GC; +1 MDB30; +2 BEP
apply
island's shorter now, lose a drawer bank. micro's out too, they're keeping the countertop one | =2 DB30; =0 MDB30
skin the back, the 36 by 96s, two of em | +2 SKIN PANEL 3696
nah one'll do if I rip it | =1 SKIN PANEL 3696
third floor walkup, so one seventy five to deliver | delivery 175
# Marge, a whole kitchen in one breath and then the ceiling height
So that's a thirty-six sink base, a lazy susan, the thirty-six, two eighteen drawer bases and a twenty-four base by the stove, and up top three thirty by forty-twos and the diagonal corner one to match | +1 SB36; +1 LS36; +2 DB18; +1 B24; +3 W3042; +1 WDC244212
Did I say forty-two? With the ceiling she has they must all be thirty-six high, the top ones | =0 W3042; =0 WDC244212; +3 W3036; +1 WDC243612
Yes dear, crown, the four inch, three sticks of it | +3 CM4
Oh, she'd rather have no crown and the taller ones after all. Back to the forty-twos then | =0 CM4; =0 W3036; =0 WDC243612; +3 W3042; +1 WDC244212
# Deshawn, the quote has the wrong person on it
quote: 4 B30; 4 W3030; 1 SB30; discount 10%; delivery 75; name Marcus Pell; phone (401) 555-0119
marcus pell is the contractor. customer is tina okafor | name Tina Okafor
her cell 401 555 0162 not the one on there | phone (401) 555-0162
swap the uppers for 36 tall ones same width | =0 W3030; +4 W3036
n kill the disc, that was his deal not hers | no discount
acutally leave her 5 | discount 5%
# Ingrid, a redrawn plan that is then not so redrawn
quote: 2 B27; 1 SB30; 3 W2730; project Harbor Unit 4
The plan has been redrawn. Discard everything on the quote and begin again: DB24 twice, SB33 once. | start over; +2 DB24; +1 SB33
Wait. She wants the old cabinets kept, with these in addition. | keep quote
Then there are two sinks. The SB30 is redundant, remove it. | =0 SB30
Uppers: one fewer. | =2 W2730
# Tomasz, a laundry room for a school
for laundry room two wall thirty by thirty, one sink base thirty, one pantry base eighteen | +2 W3030; +1 SB30; +1 PB185424
ai ai they measure wrong, for pantry is place of twenty-four | =0 PB185424; +1 PB245424
and upper part on this pantry, thirty-six high | +1 PW243624
no upper part, pipe is there | =0 PW243624
now I look, sink is thirty-three. change please. and is school, so tax exempt | =0 SB30; +1 SB33; tax exempt
apply
their exempt paper is expired, put usual tax | tax default
# Priya, dictating while the manager changes the terms
quote: 5 B24; 5 W2436; assembly fee 250; delivery 120; discount $100
so assembly is on us this time take that fee off | assembly fee 0
and the hundred off becomes two hundred off | discount $200
no wait if we're eating the assembly then there's no money off at all | no discount
okay manager says the other way round they do pay the two fifty for assembly and they keep their hundred off | assembly fee 250; discount $100
and one more of each the base and the wall | +1 B24; +1 W2436
# Lou, thinks the customer is buying too much oven
quote: 2 OVD3390; 1 W362424; 2 FRIDGE PANEL 3096
Two oven cabinets? It's a double already! One | =1 OVD3390
And he's got what, eight foot ceilings? So the eighty-four, not the ninety | =0 OVD3390; +1 OVD3384
Give it to him at nine hundred even | =1 OVD3384 @900
The fridge panels, same two, but sixty bucks each | =2 FRIDGE PANEL 3096 @60
Forget the sixty, panels go at list. Oven stays where I said | usual price FRIDGE PANEL 3096
# Cassie, a bar corner, customer's wife arrives late
can i get two of the 15 by 36 wall ones with glass, so the cabinets and the glass doors for them | +2 W1536; +2 WG1536
he says glass only on one | =1 WG1536
and a wine rack and one of those stemware holders | +1 WRC3018; +1 GH30
ok so no wine anything, his wife doesnt drink. sorry!! | =0 WRC3018; =0 GH30
and the other one gets glass too after all | =2 WG1536
# Rick, a bathroom after the plumber came
quote: 1 V3621; 2 VSD1521; 1 TK8; name Joe Ferrante
vanity drops to a thirty, plumber moved the stack | =0 V3621; +1 V3021
drawers on one side only | =1 VSD1521
toe kick, make it three | =3 TK8
two's plenty. and one three inch base filler | =2 TK8; +1 BF3
it's Ferranti with an i | name Joe Ferranti
# Marge, the telephone rings in the middle
This is for Carol Lindqvist, just the island for now, that's two thirty-six drawer bases back to back with two twenty-four regular ones | name Carol Lindqvist; +2 DB36; +2 B24
Excuse me, I have to take this, one second | -
Where were we, yes, the trash pullout instead of one of the twenty-fours | =1 B24; +1 B18GC
And it's Karol with a K, I'm so sorry sir | name Karol Lindqvist
apply
Now create that quote in Zoho, if you would | then create in Zoho
# Deshawn, counts in a hurry
quote: 6 W3036; 2 W1836; 1 WMC2736; 3 CM2
drop the micro one n put a reglar 27 there | =0 WMC2736; +1 W2736
2 less of the 30s | =4 W3036
crown 3 -> 5 | =5 CM2
undo the crown thing | =3 CM2
add light rail, same count as the crown | +3 LRM8 ?
# Ingrid, two facing runs
Base run, left to right: B12, B30, SB36, dishwasher, DB18, BBC36-12. | +1 B12; +1 B30; +1 SB36; +1 DB18; +1 BBC36-12
The same on the opposite wall, without the sink and without the corner. | +1 B12; +1 B30; +1 DB18
On the opposite wall only, the B12 becomes a spice pull-out of the same width. | =1 B12; +1 B12POUT
Ten percent off, and no tax. | discount 10%; tax none
Strike the tax remark, she does pay it. | drop tax
# Tomasz, finds mistakes of a colleague
quote: 2 LS33; 4 B18; 4 W1830; delivery 60; project Mill Street
this kitchen have one corner only, why two susan. one | =1 LS33
bases eighteen, half of them change to drawers | =2 B18; +2 DB18
ah no, he say all four drawers | =0 B18; =4 DB18
no delivery, he come with van | delivery 0
and is not Mill Street, is Mill Road, the project | project Mill Road
# Priya, new customer, corrects herself inside the sentence
hi okay new one for dana whitlock um two base thirties a base twenty one no sorry a base twenty four and a thirty inch sink base | name Dana Whitlock; +2 B30; +1 B24; +1 SB30
her phone is nine seven eight five five five oh one four three | phone (978) 555-0143
add a base filler the six inch and make that two fillers | +2 BF6
actually dana says one filler and it's the three inch | =0 BF6; +1 BF3
and make a picture once that's in | then make picture
no don't make the picture yet she wants to think | drop then make picture
# Lou, a customer walks out and comes back
quote: 8 B30; 8 W3030; discount 20%; name Sal Moretti
Twenty percent? Who gave him twenty? Twelve | discount 12%
He's at the door. Fifteen! Sal! Fifteen! | discount 15%
He's back. He wants two less of the lowers, fine by me | =6 B30
And two less up top, it's gotta line up | =6 W3030
What the hell, give him the twenty like it was | discount 20%
# Cassie, mixes up tall and short
quote: 1 W3030; 1 W3036; 2 W1230; 1 B36
she doesnt want the 30 wide wall cabinet anymore | ask Which 30 wide wall cabinet? / 30 high / 36 high
the taller one | =0 W3036
wait no. wait. the shorter one goes. the tall one stays!! | =1 W3036; =0 W3030
and an open end shelf next to it, 36 tall too | +1 WEOS36
# Rick, a husband who wants to save and a wife who doesn't
quote: 5 B24; 2 DB24; 1 SB36; 7 W2442; assembly fee 350
guy wants it all RTA now, so the assembly charge comes off | unassembled; assembly fee 0
one less upper, hood's going there | =6 W2442
wife says put together. she wins. charge is back too | assembled; assembly fee 350
short one above the hood, thirty by eighteen, regular depth | +1 W3018
# Marge, thinks she remembers the customer
Would you look up Theresa Van Horn in Zoho for me, she's bought from us before | zoho Theresa Van Horn
And today it's two of the thirty-three inch bases and a wall cabinet to go over, thirty-three by thirty | +2 B33; +1 W3330
Oh, it was your sister who bought from us! Then leave the Zoho business out | drop zoho
Is it one wall cabinet or two, Theresa? Two, she says | =2 W3330
And read it all back to me when that's in, I haven't my glasses | then read back
# Deshawn, pantry sizes
2 18 pantry bases w the 36 tall tops, n a b36 n sink 36 | +2 PB185424; +2 PW183624; +1 B36; +1 SB36
apply
cust wants 24 pantrys not 18, top n botom | =0 PB185424; =0 PW183624; +2 PB245424; +2 PW243624
hmm just 1 set of the 24 n keep 1 set of 18 | =1 PB245424; =1 PW243624; =1 PB185424; =1 PW183624
save a copy of the quote after | then save copy
apply
ok she hates the narrow one. gone, both parts | =0 PB185424; =0 PW183624
# Ingrid, a study with a desk
Desk niche: two DB15 with the 30 knee drawer between them. | +2 DB15; +1 FD30
Correction, knee drawer 36. | =0 FD30; +1 FD36
The left pedestal becomes a plain B15. The right one stays. | =1 DB15; +1 B15
No, both plain. | =0 DB15; =2 B15
Project: Corliss Study. The customer is June Abbott. | project Corliss Study; name June Abbott
# Tomasz, trays, and a customer who pays late
quote: 3 B24; 1 B30; 6 ROLL-OUT24; discount 8%
trays too many, one for each base of twenty-four | =3 ROLL-OUT24
and the thirty get two tray | +2 ROLL-OUT30
he pay late last time, so he get no discount | no discount
ok he hear me, he pay today. discount back like before | discount 8%
one base twenty-four go away, his tray go with him | =2 B24; =2 ROLL-OUT24
# Priya, the daughter is the one buying
quote: 3 W3630; 2 W1530; 1 WDC243012; 1 SAMPLE DOOR; name Alan Frye; phone (203) 555-0188; project Frye Kitchen
so alan isn't buying it's his daughter molly frye | name Molly Frye
and don't leave his phone on there and no project name either | clear phone; clear project
take the sample door off he brought it back | =0 SAMPLE DOOR
she wants a glass door on the diagonal corner | +1 WDCG2430
no glass and the fifteens should be eighteens | =0 WDCG2430; =0 W1530; +2 W1830
# Lou, a builder from over the state line
Gimme ten B36, builder price, one ninety-five a box | +10 B36 @195
He says eight. Same money per box | =8 B36
And a couple sink bases, thirty-six, two ten each | +2 SB36 @210
Who are you again? Vince Harmon. Pleasure | name Vince Harmon
One sink base, who washes that many dishes | =1 SB36
He's over the line, tax there is six and a quarter | tax 6.25%
# Cassie, two customers called Bev
hi its for Bev Nakamura, 2 b21 and a 9 inch spice pullout | name Bev Nakamura; +2 B21; +1 B09POUT
apply
oh my god wrong Bev. cabinets are right but its Bev Nakata | name Bev Nakata
delivery is 80 | delivery 80
shes picking up actually so not the delivery | drop delivery
and the 12 spice one instead of the 9 | =0 B09POUT; +1 B12POUT
# Rick, one wall, dictated while measuring
lowers, left to right. 18, 24, 30 sink, 24, 18 | +2 B18; +2 B24; +1 SB30
uppers same but nothing over the sink, forty-twos | +2 W1842; +2 W2442
eighteens on the bottom go to drawers. top ones leave | =0 B18; +2 DB18
end panels for the lowers, both ends, and the toe kick | +2 BEP; +1 TK8 ?
shove it over to Plandrel after | then Plandrel
# Marge, a lady who wants a different kitchen altogether
quote: 2 B30; 1 B36; 1 SB36; 2 W3030; 1 W3630; delivery 90; name Ruth Calloway
Ruth has decided on a whole different kitchen, bless her, so clear all those cabinets off and start again with two thirty-six drawer bases and the farm sink one | start over; +2 DB36; +1 FSB36
And a wall cabinet over each of the drawer ones, thirty-six by thirty-six | +2 W3636
No, she'd like the sink in the corner now, the diagonal one, forty-two | =0 FSB36; +1 SBA42
And one drawer base less then, that corner eats everything. The wall ones stay | =1 DB36
# Deshawn, takes off and puts back
quote: 3 DB18; 2 DB24; 1 LS36; 5 W2430; delivery 100; assembly fee 180
take of the lazy | =0 LS36
n one of the drawer bases | ask Which drawer base? / 18 wide / 24 wide
24 | =1 DB24
nvm put both back, the lazy n the drawers | =1 LS36; =2 DB24
free delivry tho | delivery 0
not free, half | delivery 50
# typed one-handed at the counter, couple waiting
3 b24 1 sb36, dishwasher goes next to it so nothing there | +3 B24; +1 SB36
sry 2 b24 not 3. and a trash pullout | =2 B24; +1 B18GC
uppers over the two 24s, 30 high | +2 W2430
apply
wife hates the trash thing lol, gone. 5 percent off tho | =0 B18GC; discount 5%
# dictated while walking the showroom, no punctuation
quote: 4 W3036; 2 B36; 1 SB36; delivery 90
okay so drop one of the thirty inch uppers and put a microwave cabinet there instead same height | =3 W3036; +1 WMC2736
and they're picking it up themselves so no delivery | delivery 0
wait hang on hon did you say your brother sold the truck oh okay then leave the delivery on like it was | drop delivery
and under the microwave a twenty seven with drawers | +1 DB27
# talks to the customer more than to the app
lemme just get your corner in first, thats the 36 susan | +1 LS36
and you said drawers, right, left and right of the stove, eighteens | +2 DB18
no no take your time, coffee's over there | -
ok she wants those 21 not 18. and a 30 knee drawer for the desk bit | =0 DB18; +2 DB21; +1 FD30
actually scrap the desk | =0 FD30
# haggling, customer leaning over the screen
quote: 6 B30; 3 W3030; discount 5%
hes asking for 10 not 5, fine | discount 10%
and the b30s at 210 each, all six | =6 B30 @210
hm no thats too much. b30s normal price, but he gets two more of the uppers | usual price B30; +2 W3030
apply
ok hes happy. marcus webb, 617 555 0188 | name Marcus Webb; phone (617) 555-0188
# two bathrooms, typed fast
vanity 36 w drawers, drawers on the left | +1 VSD3621L
no shes standing on the other side. right | =0 VSD3621L; +1 VSD3621R
plus the little 12 one with drawers. then all of that again for the kids bath | +2 VSD1221; +1 VSD3621R
kids bath only gets the small one, theyre 4 and 6 | =1 VSD3621R
its the parsonage so tax exempt | tax exempt
# ceiling turned out taller than drawn
quote: 2 W3036; 1 W1836; 1 WDC243612; 3 B30; 1 SB33
so ceilings are nine foot, all the uppers go to 42 high | =0 W3036; +2 W3042; =0 W1836; +1 W1842; =0 WDC243612; +1 WDC244212
4 inch crown on top, five sticks | +5 CM4
six to be safe | =6 CM4
apply
can the sink base be a 36... yep fits, i measured. do that | =0 SB33; +1 SB36
# reads off the customer's napkin
ok napkin says b12, b15, b15, sb30, b24 | +1 B12; +2 B15; +1 SB30; +1 B24
that last one's a drawer base my bad | =0 B24; +1 DB24
up top w1530 x2, a w2430 and whats this, 3012 over the fridge | +2 W1530; +1 W2430; +1 W3012
she says fridge is 36 wide. so 36 by 12 and the deep one, 24 | =0 W3012; +1 W361224
fridge panel each side of it | +2 FRIDGE PANEL 3096
# wrong sister's name on it
quote: 1 FSB36; 2 B36; 2 W3636; name Joan Pruitt; phone (508) 555-0141; project Mill Street
thats not joan its her sister, Carol Pruitt, same number | name Carol Pruitt
carol says use her cell, 508 555 0177, and its for the lake so call it Lake Place | phone (508) 555-0177; project Lake Place
farm sink's out, regular sink base same size | =0 FSB36; +1 SB36
apply
one b36 is plenty she says | =1 B36
# contractor on speakerphone
yeah go ahead tony. ten b30, ten w3030, rta, he's putting em together himself | +10 B30; +10 W3030; unassembled
what tony? twelve. twelve bases ten uppers | =12 B30
add the toe kick. and he's exempt, got the certificate right here | +1 TK8 ?; tax exempt
apply
tony wants half of the wall ones 36 high now | =5 W3030; +5 W3036
# two pantries on the quote
quote: 1 PB185424; 1 PB245424; 3 B24; tax exempt
take the pantry off theres no room | ask Which pantry? / 18 wide / 24 wide
24 wide | =0 PB245424
tax is wrong too, theyre not exempt thats the other folks. usual tax | tax default
b21 where the pantry was. and 75 for delivery | +1 B21; delivery 75
# dictated, changes course mid sentence
two thirty inch bases no sorry three thirty six inch ones and one twenty four | +3 B36; +1 B24
and wall cabinets over all of them same widths thirty tall | +3 W3630; +1 W2430
lose the twenty fours top and bottom the doorway's there | =0 B24; =0 W2430
what's that ma'am oh it's a pocket door okay the bottom one can come back | +1 B24
# new layout, same customer
quote: 5 B24; 2 W2430; 1 SB30; discount 8%; name Ines Faro
forget whats on there, they moved everything to an island. fresh: sb36, two db30, a bec24 each end | start over; +1 SB36; +2 DB30; +2 BEC24
oh no wait she still wants the wall run too. keep the old stuff, this comes on top | keep quote
ends are too bulky, just a base end panel each side | =0 BEC24; +2 BEP
8 percent's already in there ines dont worry | -
# trim list, joking around with the customer
3 inch base filler 2x, wall filler 3 by 30 also 2 | +2 BF3; +2 WF3 30
one of the base ones needs to be the 6 | =1 BF3; +1 BF6
scribe 4 pcs, light rail 3, the plain one not the traditional | +4 SM8; +3 LRM8
touch up kit. better get him ten haha kidding, one | +1 TOUCHUP KIT
apply
scribe down to 2 | =2 SM8
# who builds the boxes
quote: 2 DB24; 1 B36; 1 MDB30; discount $100; assembly fee 150
make it 10% instead of the hundred bucks, and waive the assembly fee | discount 10%; assembly fee 0
they still come assembled tho, all of em | assembled
nope he'd rather do it himself, flat packed | unassembled
one microwave drawer's plenty sir. pull out trays for the 36, two | +2 ROLL-OUT36
# special price for a regular, boss nearby
2 b33, spice pullout 12, sb33 | +2 B33; +1 B12POUT; +1 SB33
spice one in the 9 | =0 B12POUT; +1 B09POUT
b33s at 240 a pop for him | =2 B33 @240
one more of those | +1 B33
apply
boss saw it. b33 back to list price | usual price B33
# customer is in the system under the husband
quote: 3 W3030; 3 B30; 1 SB36
pull up Priya Nair in zoho | zoho Priya Nair
not there? oh its under the husband, Dev Nair | zoho Dev Nair
2 more uppers like those, and when its on create it in zoho | +2 W3030; then create in Zoho
apply
one upper too many, window | =4 W3030
# island, pointing at the floor model
island like this one here: db36 in the middle, b18 on either side | +1 DB36; +2 B18
same again along the back | +1 DB36; +2 B18
back doesnt need drawers, plain 36 there | =1 DB36; +1 B36
decorative panels for the ends, 24 x 34.5, both. shoe molding 4 | +2 DP2434.5; +4 SHOE
3 on the shoe | =3 SHOE
# somebody else's sloppy quote
quote: 2 LS33; 4 B18; 1 OVD3390; 2 W1830; delivery 120; discount 5%; project Harbor 12B
theyre doing a range now so the oven tower's out | =0 OVD3390
two susans?? theres one corner. who wrote this | =1 LS33
delivery 150, third floor. also 12C not 12B | delivery 150; project Harbor 12C
apply
paying by card so kill the 5 percent | no discount
# home bar, customer holding shelf samples
wine rack 30x18, stemware holder under it | +1 WRC3018; +1 GH30
floating shelves, 36, the W finish, two | +2 BEFF36-W
42s. same finish | =0 BEFF36-W; +2 BEFF42-W
one of em in the O | =1 BEFF42-W; +1 BEFF42-O
and a sample door to take home | +1 SAMPLE DOOR
# wants things we don't carry
quote: 1 B30; 1 SB36; 2 W3036
quartz top for all that n a b15 | +1 B15
yeah sir the stone guy does that seperate, heres his card | -
another b15 other side of the sink, w1536 over both 15s | +1 B15; +2 W1536
apply
share the picture with him | then share picture
# rattles off widths only
bases: 24 24 30 and the sink 36 | +2 B24; +1 B30; +1 SB36
uppers 24 24 30, 42 high | +2 W2442; +1 W3042
42s hit the beam. 36 high | =0 W2442; =0 W3042; +2 W2436; +1 W3036
read it back to me once its on, my glasses are in the car | then read back
apply
the 30 upper should be a microwave one, 27, same height | =0 W3036; +1 WMC2736
# they have to run, then come back
quote: 2 V3021; 1 VSD1521
swap the 15 for an 18 and make a picture after | =0 VSD1521; +1 VSD1821; then make picture
skip the pic they gotta run. name's gil ortega | drop then make picture; name Gil Ortega
781 555 0129 sorry 0192 | phone (781) 555-0192
apply
theyre back!! one of the 30 sinks becomes a 36 | =1 V3021; +1 V3621
# laundry room and mudroom
laundry: w3624 two of, and a v24.. no thats bath. sb30 | +2 W3624; +1 SB30
24 pantry, bottom piece and top piece, top 36 high | +1 PB245424; +1 PW243624
mudroom gets the same pantry | +1 PB245424; +1 PW243624
mudroom top only 30 high, theres a duct. project is Ridge Rd | =1 PW243624; +1 PW243024; project Ridge Rd
# landlord with one unit, then two
quote: 4 B30; 4 W3030; 1 SB33; discount 10%
its two identical units now so double the cabinets | =8 B30; =8 W3030; =2 SB33
unit 2 has no window, one more w3030. and 15% since its two | +1 W3030; discount 15%
manager shook his head. discount stays how it was | drop discount
apply
lol unit 2 fell through. back to 4, 4 and the one sink | =4 B30; =4 W3030; =1 SB33
# terrible typist, cold hands
2 bsae 27 adn 1 snik bse 33 | +2 B27; +1 SB33
corenr too, the blidn one 36 | +1 BBC36-12
uper corner aswell, blnd, 30 hi | +1 WBC2730
ten% off n delivry 60 | discount 10%; delivery 60
delivry 80 srry. n forget teh discount | delivery 80; drop discount
# state line trouble
quote: 1 DB18; 1 DB30; 1 B09; 1 B36; tax 6.25%
she's in new hampshire so no tax. delivery a hundred ten | tax none; delivery 110
the 9 inch is for what, spices? then the pull out one | =0 B09; +1 B09POUT
apply
drawer base can go | ask Which drawer base? / 18 wide / 30 wide
the 30 | =0 DB30
and a plain 30 base in that spot | +1 B30
# glass or no glass
pair of w1836 and one w3036 between | +2 W1836; +1 W3036
glass doors for the 18s, one each | +2 WG1836
just the left one glass | =1 WG1836
everything assembled, 180 for that | assembled; assembly fee 180
180?? he says. ok unassembled and no fee | unassembled; drop assembly fee
# back and forth about the corner
quote: 2 B24; 1 B15; 1 SB36; 1 LS36; name Hal Brody
no susan, blind corner 42 | =0 LS36; +1 BBC42-18
she tried the display one, loves it. susan back, blind out | =1 LS36; =0 BBC42-18
rollouts in the 24s, two each | +4 ROLL-OUT24
one each i meant | =2 ROLL-OUT24
apply
its Brodie with ie. and 3 rollouts, ones a spare | name Hal Brodie; =3 ROLL-OUT24
# fridge corner, asks the customer as he goes
fridge opening's 30 so 30 by 15 up top, 24 deep, plus fridge panels l and r | +1 W301524; +2 FRIDGE PANEL 3096
hold on sir how tall is it. ok then 18 not 15 | =0 W301524; +1 W301824
one panel, other side's a wall. pantry cabinet next to it | =1 FRIDGE PANEL 3096; +1 PB185424 ?
the wider one | =0 PB185424; +1 PB245424
# cheaper version B for comparison
quote: 5 B36; 5 W3630; 2 BF3; discount $250; name Orla Keane; project Tannery Row
orla wants a B version. bases all 30 wide, save that as a copy | =0 B36; +5 B30; then save copy
uppers too obviously. fillers get bigger then, 6 | =0 W3630; +5 W3030; =0 BF3; +2 BF6
300 off instead of 250 | discount $300
apply
one less base, one less upper, radiator | =4 B30; =4 W3030
# thinks aloud with the tape measure
96 inch wall. 36 sink, 24 for the dishwasher, leaves 36, so a b36 | +1 SB36; +1 B36
or two 18s, which you like better? two 18s ok | =0 B36; +2 B18
drawers in one of em | =1 B18; +1 DB18
both actually | =0 B18; +1 DB18
apply
thats the wall done. bea lindqvist, q not k | name Bea Lindqvist
# hood is taller than planned
quote: 1 WMC2730; 2 W2130; 1 W3018; 3 B21; delivery 85; phone (978) 555-0116
phone's wrong, take it off, she'll email | clear phone
30x18 over the range becomes 30x12. third w2130 to match the bottoms | =0 W3018; +1 W3012; +1 W2130
big enough order, delivery's on us | delivery 0
apply
traditional light rail, 3 sticks | +3 TLR8
# new hire reading codes aloud, manager behind him
uhh B 30 quantity two, W 30 30 quantity two, S B 36 one | +2 B30; +2 W3030; +1 SB36
she said three of the first | =3 B30
three of the second too then | =3 W3030
manager says toe kick and the small crown, app figures how much | +1 TK8 ?; +1 CM2 ?
no he says four on the crown | =4 CM2
# designer friend has opinions
quote: 2 DB30; 1 SBA42; 4 W1236; 1 WDC243612
diagonal sink too big, the 36 | =0 SBA42; +1 SBA36
4 skinny uppers look busy. two 24s instead, same height, then over to plandrel | =0 W1236; +2 W2436; then Plandrel
apply
mm now he misses the skinny ones. two of those back, 24s stay | +2 W1236
and 20 bucks off for the patience | discount $20
# five minutes to closing
quick one: fsb36, 2 b30, 2 db15 | +1 FSB36; +2 B30; +2 DB15
one of the 15s with a door not drawers | =1 DB15; +1 B15
sam osei, project 14 Birch, 50 bucks off cause they waited | name Sam Osei; project 14 Birch; discount $50
75. they waited long | discount $75
apply
oh and base end panel, the open side. lights are going off folks | +1 BEP
# young man at the counter, customer has a pencil sketch
ok so a 36 sink base, two 24 bases and an 18 with drawers | +1 SB36; +2 B24; +1 DB18
uppers are two 24 by 36 and a 30 by 18 over the stove | +2 W2436; +1 W3018
her ceiling is low, make it 30 high for those two 24s | =0 W2436; +2 W2430
take 5 percent off, she's bought from us before | discount 5%
# saleswoman typing fast between two customers
quote: 3 B30; 1 SB33; 2 W3030; name Carol Finch
need anoter 30 base and a 36 lazy susan | +1 B30; +1 LS36
sink base shoud be a 36 not 33 | =0 SB33; +1 SB36
apply
delivery is 120 | delivery 120
sorry 150, shes way out in Concord | delivery 150
and only one of the wall cabinets, not two | =1 W3030
# older salesman dictating, no punctuation
customer is Mike Hargrove he needs a farm sink base four eighteen inch bases and the trash can cabinet | name Mike Hargrove; +1 FSB36; +4 B18; +1 B18GC
make two of the four eighteens drawer bases | =2 B18; +2 DB18
apply
he changed his mind on the farm sink just a regular sink base same width | =0 FSB36; +1 SB36
his number is six one seven five five five zero one eight eight | phone (617) 555-0188
# man picking up his order himself, salesman types
quote: 4 W3036; 2 W1836; 1 SB36; 2 B24; discount 10%; delivery 90
he'll come with his own truck so take delivery off | delivery 0
and give him 12 percent instead of the 10 | discount 12%
can we add crown, the 4 inch, four pieces | +4 CM4
make that five, one always gets cut wrong | =5 CM4
# a couple redoing their bathrooms
a 36 vanity sink cabinet and a 15 wide vanity with drawers beside it | +1 V3621; +1 VSD1521
they've got two bathrooms, same thing in the other one | +1 V3621; +1 VSD1521
hm the guest bath is smaller, 30 for the sink there | =1 V3621; +1 V3021
and no drawer cabinet in that one | =1 VSD1521
call the project Birch Street | project Birch Street
# customer who came back with her mother
quote: 2 B36; 1 SB36; 1 DB24; project Elm Court
she wants a pantry too | +1 PB185424 ?
the wider one | =0 PB185424; +1 PB245424
apply
I promised her 310 each on the two regular 36 bases | =2 B36 @310
hmm no, that was last year's list. normal price on those | usual price B36
# salesman typing while the customer looks up his measurements
galley kitchen. left side sink base 30, b24, b15 | +1 SB30; +1 B24; +1 B15
right side b24, 30 drawer base, b15 | +1 B24; +1 DB30; +1 B15
apply
wait his stove is on the right, so lose the 30 drawer | =0 DB30
and both 15s go to 18s | =0 B15; +2 B18
# fixing a quote a colleague began
quote: 1 LS33; 3 B18; 1 SB33; 2 W3030; phone (508) 555-0121
that phone number is wrong, it ends in 0112 | phone (508) 555-0112
name's Priya Nair | name Priya Nair
lazy susan has to be the 36 | =0 LS33; +1 LS36
and add two more 30 by 30 uppers, no, three | +3 W3030
# dictated in the showroom, landlord buying for his rentals
just the basics one thirty inch sink base two thirty inch bases and two thirty by thirty walls | +1 SB30; +2 B30; +2 W3030
he has three apartments all exactly the same so times three | =3 SB30; =6 B30; =6 W3030
one of them has no room for the second thirty inch base so five of those | =5 B30
all of it flat packed his guys put it together | unassembled
and fifteen percent off | discount 15%
# saleswoman being generous on a slow day
quote: 5 B24; 1 SB36; 5 W2430; assembly fee 200; discount $100
don't charge her for assembly | assembly fee 0
and the hundred off can be two hundred | discount $200
apply
one of the 24 uppers should be a 27 | =4 W2430; +1 W2730
same with one of the bases underneath | =4 B24; +1 B27
# customer on speaker phone, saleswoman types along
quote for Ellen Doyle, 978 555 0146 | name Ellen Doyle; phone (978) 555-0146
she's got a corner, needs the 36 blind base, and a 12 drawer base next to it | +1 BBC36-12; +1 DB12
forgot the sink, thirty three | +1 SB33
apply
she says a lazy susan in the corner after all. 36 | =0 BBC36-12; +1 LS36
ok she's thinking about the rest, nothing more for now | -
# wife wants it lower, husband wants it tall
quote: 2 W3642; 2 W1842; 1 W3018; 1 B36; 1 SB36
all the 42s need to be 36 tall | =0 W3642; =0 W1842; +2 W3636; +2 W1836
except the 18s, leave those at 42 | =0 W1836; =2 W1842
and two fridge panels | +2 FRIDGE PANEL 3096
show them a picture once that's on | then make picture
# new salesman reading off the customer's list
b12, b15, b18, sb36, and two b21 | +1 B12; +1 B15; +1 B18; +1 SB36; +2 B21
oh the 12 is the spice pullout | =0 B12; +1 B12POUT
and the fifteen has drawers | =0 B15; +1 DB15
he'd like a dishwasher with it too | -
ok no problem, add toe kick then, 3 pieces | +3 TK8
# bathroom job that grows
quote: 1 V3621; 2 VSD1821; name Tom Reyes; tax exempt
turns out he's not exempt, normal sales tax | tax default
and just one of the drawer ones | =1 VSD1821
apply
now he wants a kitchen island as well. three 24 bases and a base end panel on each end | +3 B24; +2 BEP
no wait, drawers in the middle one | =2 B24; +1 DB24
# two sisters sharing the bill, salesman dictates
uppers first four thirty by forty two and two fifteen by forty two | +4 W3042; +2 W1542
glass doors for the two fifteens | +2 WG1542
apply
take the glass off again it's too much money | =0 WG1542
bases now two thirties with drawers and one thirty six sink | +2 DB30; +1 SB36
delivery seventy five | delivery 75
# tall cabinets on one wall
quote: 1 PB185424; 1 OVD3390; 2 B30; 1 B18; delivery 110
the oven cabinet has to be the 84 not the 90 | =0 OVD3390; +1 OVD3384
second pantry like the first, on the other side of the oven | +1 PB185424
actually both pantries 24 wide | =0 PB185424; +2 PB245424
he wants all the cabinets assembled | assembled
# short on time, types in bits
b30 x4 | +4 B30
plus sb36 | +1 SB36
b30 x3 not 4 | =3 B30
w3030 same count as those | +3 W3030
name Lou Marek, 200 off | name Lou Marek; discount $200
# customer going back and forth on uppers
quote: 3 B24; 1 SB33; 3 W2430; discount 8%; name Anna Bell
she's not taking the wall cabinets | =0 W2430
and no discount then, that was for the full kitchen | no discount
apply
ok she does want uppers again, same ones but only two | +2 W2430
then she gets 4 percent | discount 4%
and save a copy once that's in | then save copy
# husband cooks, wife decides
sink base 36 with a 9 spice pull-out on one side and the trash can cabinet on the other | +1 SB36; +1 B09POUT; +1 B18GC
another spice one next to the stove, but the 12 | +1 B12POUT
apply
she says one spice thing is enough, keep the 12 | =0 B09POUT
and a plain 9 base where the other one was | +1 B09
# fridge wall, customer measured again at home
quote: 2 B36; 2 W3636; 1 W361824; 1 FRIDGE PANEL 3096
the deep one over the fridge should be 24 high not 18 | =0 W361824; +1 W362424
and a panel for the other side of the fridge | +1 FRIDGE PANEL 3096
he gets the 36 bases at 280 a piece like I told him last week | =2 B36 @280
do the same for the walls. no, leave the walls | -
# laundry room, customer with a tape measure in her hand
two 30 by 24 wall cabinets over the washer and dryer | +2 W3024
she also wants a 30 sink base with a 15 base beside it | +1 SB30; +1 B15
make the fifteen a twelve, it's tight by the door | =0 B15; +1 B12
and a 3 inch base filler | +1 BF3
# man with two houses
quote: 4 B30; 4 W3030; 1 SB36; name Greg Sloan; project Maple Ave
this is for his other house now, project is Cedar Lane | project Cedar Lane
it's smaller so three of the 30 bases and three uppers instead of four | =3 B30; =3 W3030
apply
his wife wants one of those bases with drawers | =2 B30; +1 DB30
two actually | =1 B30; =2 DB30
tax is 6.25 there | tax 6.25%
# customer came in for a sample and stayed
one sample door | +1 SAMPLE DOOR
and a touch up kit | +1 TOUCHUP KIT
apply
well now he's ordering. ten foot run: sink base 36, 30 base, 30 drawer base, 24 base | +1 SB36; +1 B30; +1 DB30; +1 B24
same widths on top, 30 high | +1 W3630; +2 W3030; +1 W2430
he doesn't need the sample anymore | =0 SAMPLE DOOR
# saleswoman with a regular customer
quote: 1 SB36; 2 B18; 1 B24; discount $150; delivery 90
can you pull up her record in zoho, Rachel Stone | zoho Rachel Stone
both 18s to 21 | =0 B18; +2 B21
delivery's free for her | delivery 0
make the 24 a 21 too | =0 B24; +1 B21
# dictated, kitchenette over a garage
it's a tiny place so a thirty sink base one twenty four base and one twenty four by thirty wall cabinet | +1 SB30; +1 B24; +1 W2430
two of the wall ones | =2 W2430
no sorry he means two of the twenty four bases and one up top | =2 B24; =1 W2430
forty dollars off and sixty for delivery | discount $40; delivery 60
scratch the forty he pays full price | drop discount
# family keeping part of the old kitchen
quote: 2 LS36; 4 B24; 1 SB36; 4 W2436; 2 WDC243612
one corner less now, top and bottom | =1 LS36; =1 WDC243612
and one 24 less, also top and bottom | =3 B24; =3 W2436
apply
put that 24 base back, just not the upper | +1 B24
create it in zoho after that | then create in Zoho
# contractor at the counter, trade slang
drawer stacks, two 18s and a 24 | +2 DB18; +1 DB24
susan in the corner, 33 | +1 LS33
two sticks of scribe and two of shoe | +2 SM8; +2 SHOE
apply
swap one of the drawer stacks for a 30 | ask Which one becomes a 30? / one of the 18s / the 24
the 24 | =0 DB24; +1 DB30
all boxes built, and 350 for putting them together | assembled; assembly fee 350
# customer with a whole new plan
quote: 1 B30; 1 B15; 1 SB30; 1 W3015; phone (603) 555-0177; name Will Dean
throw out what's on the quote, he has a new plan. sink base 36 and two 36 drawer bases | start over; +1 SB36; +2 DB36
hang on, he'd like to keep the old stuff on there as well | keep quote
then one 36 drawer base is plenty | =1 DB36
and add a base for a microwave drawer, 30 wide | +1 MDB30
# customer comparing with another store's offer
he has a list from the other place. 2 base 27, 1 base 33, 1 sink base 33, walls 30 high, two 27s and a 33 | +2 B27; +1 B33; +1 SB33; +2 W2730; +1 W3330
let's do 190 each on the 27 bases | =2 B27 @190
he needs 3 of them | =3 B27
and knock off 7 percent | discount 7%
no, either the price or the percent, not both. keep the price | drop discount
# church kitchen, they found more room
quote: 3 B18; 1 SB36; 2 W1830; 1 W3615; tax exempt; name St Anne Parish
double the 18s, top and bottom | =6 B18; =4 W1830
and a pull-out tray for every 18 base | +6 ROLL-OUT18
apply
trays only in half of them | =3 ROLL-OUT18
phone for them is 617 555 0163 | phone (617) 555-0163
# man replacing what a leak ruined
he only needs what got wet, so sink base 33 and the 18 base next to it | +1 SB33; +1 B18
plus the toe kick under them | +1 TK8 ?
apply
oh and the 18 on the other side of the sink as well | +1 B18
the sink one is 36, he measured again | =0 SB33; +1 SB36
# corners, customer likes glass
quote: 1 BBC42-18; 2 B21; 1 DB21; 1 SB36; 1 WBC2736
for the upper corner a diagonal instead of the blind, same height | =0 WBC2736; +1 WDC243612
with a glass door | +1 WDCG2436
the plain 21s go, drawers there too | =0 B21; +2 DB21
bottom corner stays how it is | -
# typed on a phone, short messages
1 sb36 2 db24 | +1 SB36; +2 DB24
2 w2442 above the db24s | +2 W2442
and the microwave wall cab, same height as those | +1 WMC2742
actualy she has a drawer micro so the 30 base for that, not the wall one | =0 WMC2742; +1 MDB30
customer June Park 781-555-0109 | name June Park; phone (781) 555-0109
# customer with a bus to catch
quote: 6 W3030; 2 B36; 1 SB33; discount 5%
six uppers is wrong it's four | =4 W3030
and the two 36 bases to 30 | =0 B36; +2 B30
apply
delivery 85 and leave her discount alone | delivery 85
make a picture when it's in | then make picture
no picture, she's leaving | drop then make picture
# older couple, going cabinet by cabinet
let's start with the sink, a 33 base | +1 SB33
to the left of it a base with drawers | +1 DB18 ?
24 wide | =0 DB18; +1 DB24
apply
and the same to the right | +1 DB24
she'd rather have doors on the right one | =1 DB24; +1 B24
# customer who went off the wine rack
quote: 2 W3036; 1 W1236; 1 WRC3018; 3 B30; name Kim Foley; phone (857) 555-0150
take the wine rack out | =0 WRC3018
and her phone number, she doesn't want it on there | clear phone
put a normal 30 by 18 wall cabinet where the rack was | +1 W3018
they need a second 12 by 36 on the far end | +1 W1236
# brothers building a two-family
upstairs sink base 36, two 30 bases. downstairs sink base 30, one 30 base | +1 SB36; +3 B30; +1 SB30
uppers only for upstairs, two 30 by 36 | +2 W3036
ok downstairs gets one of those as well | +1 W3036
and both get the same sink base, the 36 | =0 SB30; +1 SB36
call it Oak Street | project Oak Street
# man unsure about the trash cabinet
quote: 1 FSB36; 2 DB36; 1 B18GC; 1 B12; delivery 100; assembly fee 250
he doesn't need the trash one | =0 B18GC
but give him a regular 18 base in that spot | +1 B18
apply
no he does want the trash there, sorry | =0 B18; +1 B18GC
and share the picture with him when that's done | then share picture
# salesman dictates, customer corrects him
two walls thirty by thirty six no thirty by forty two | +2 W3042
and the deep one for above the fridge thirty six wide twenty four high | +1 W362424
apply
three inch wall fillers forty two tall one on each side | +2 WF3 42
just one the other side is tight | =1 WF3 42
read it back to me once it's on there | then read back
# last customer of the day
quote: 2 B24; 1 B30; 1 SB36; 3 W3030; discount 10%; name Ray Otis
his last name has two t's, Ottis | name Ray Ottis
uppers 36 tall please | =0 W3030; +3 W3036
actually no, he has a soffit, back to the 30 tall | =0 W3036; =3 W3030
and one base less, not the sink | ask Which base comes off? / one of the 24s / the 30
the 30 | =0 B30
# contractor on the phone, whole kitchen in one breath
ok so its a ten by ten, sink base thirty six, two 18 bases, a 24 drawer stack, lazy susan 36 in the corner and uppers 30 high, two 30s two 18s and the diagonal for the corner | +1 SB36; +2 B18; +1 DB24; +1 LS36; +2 W3030; +2 W1830; +1 WDC243012
uppers should be 36 high, all of em | =0 W3030; =0 W1830; =0 WDC243012; +2 W3036; +2 W1836; +1 WDC243612
crown all the way round, figure four sticks | +4 CM2 ?
and he gets his contractor fifteen percent | discount 15%
apply
scratch one of the 18 bases, hes got a dishwasher going there | =1 B18
# typed in a hurry, powder room
24 vanity 21 deep + 1 vanity drawer unit 12in | +1 V2421; +1 VSD1221
make the sink one a 30 | =0 V2421; +1 V3021
customers jim pruitt 857 555 0119 | name Jim Pruitt; phone (857) 555-0119
no wait drawer unit on both sides of the sink | +1 VSD1221
# a wife who went home and measured again
quote: 2 B30; 1 B24; 1 SB36; 3 W3036; 1 W2436; delivery 90
she measured again, the sink base has to be a 33 | =0 SB36; +1 SB33
that leaves three inches so throw in a base filler | +1 BF3
one of the 30 uppers is over the fridge, that should be the one 24 high and 24 deep | =2 W3036; +1 W302424
they come with their own truck now so no delivery | delivery 0
# dictated without punctuation, laundry room
laundry room so over the washer and dryer two thirty by thirty wall cabinets and next to it a sink base thirty and a pantry eighteen wide | +2 W3030; +1 SB30; +1 PB185424
the tall one is too much for them leave that out | =0 PB185424
put a floating shelf there thirty six any color | +1 BEFF36-W ?
and delivery is seventy five | delivery 75
# customer pointing at the screen
quote: 1 DB18; 1 DB24; 2 B30; 1 SB36; discount 5%
this 18 drawer one, she wants another on the other side of the range | +1 DB18
and the 24 drawers, also one more | +1 DB24
hm no, just the one 24 | =1 DB24
can we do ten off instead of five, percent i mean | discount 10%
apply
make a picture so she can look at it | then make picture
# designer dictating a home office
home office for the harlow street project two 30 base cabinets a 36 knee drawer between them and three 30 by 36 wall cabinets over it | project Harlow Street; +2 B30; +1 FD36; +3 W3036
the bases should be all drawers | =0 B30; +2 DB30
hmm, one with doors, one with drawers | =1 DB30; +1 B30
# church kitchen, the pastor's wife is at the counter
quote: 4 B36; 2 SB36; 6 W3630; delivery 150; name Ruth Adeyemi
theyre a church, tax exempt, got the certificate right here | tax exempt
project is called Fellowship Hall | project Fellowship Hall
they need eight uppers not six | =8 W3630
and two more of the plain bases, not the sink ones | +2 B36
put her phone down as well six one seven five five five oh one eight eight | phone (617) 555-0188
one sink is enough she says | =1 SB36
# an L shape that runs into the budget
L shape: 36 blind corner base, sb36, b30, b18, db18, 18 trash pullout. uppers 42 tall: 36, 30, 18, 18 | +1 BBC36-12; +1 SB36; +1 B30; +1 B18; +1 DB18; +1 B18GC; +1 W3642; +1 W3042; +2 W1842
budget!! no uppers for now, only the bottoms | =0 W3642; =0 W3042; =0 W1842
and a regular 18 instead of the trash thing | =0 B18GC; +1 B18
ok they do want the two small uppers after all | +2 W1842
give em fifty bucks off so they stop sighing | discount $50
# boss shouts prices from the back
quote: 2 B30; 1 PB245424; 5 TK8
boss says b30 at 199 for these folks | =2 B30 @199
and a third one, same price | =3 B30 @199
toe kick only four | =4 TK8
nah he changed his mind, b30s back to list | usual price B30
# contractor with no patience, shorthand
3x b24, 1x sb30, 2x w2430, 1 w3018 over stove | +3 B24; +1 SB30; +2 W2430; +1 W3018
w3015 not 18 | =0 W3018; +1 W3015
lose a b24 | =2 B24
all assembled pls | assembled
apply
actually hes got his own guys, everything flat pack | unassembled
# two pantries, salesperson says "the pantry"
quote: 1 PB185424; 1 PB245424; 2 B30
take the pantry out | ask Which pantry? / 18 wide / 24 wide
24 wide | =0 PB245424
the other one, i need two of those | =2 PB185424
add the toe kick | +1 TK8 ?
# walk-in who says her name first
hi im here with marisol vega | name Marisol Vega
she wants the 48 vanity with the drawers for her own bath | +1 VSD4821
kids bath: two 18 drawer vanities plus a 24 sink one, the shallow one | +2 VSD1821; +1 V2418
only one drawer thing for the kids | =1 VSD1821
her cell is 508-555-0162 and tax is six and a quarter | phone (508) 555-0162; tax 6.25%
# they hate it, then they don't
quote: 3 B30; 1 SB36; 4 W3030; name Paul Denning
they hate it. throw out whats on there and start fresh with 2 b36, a sb33 and 3 w3636 | start over; +2 B36; +1 SB33; +3 W3636
wait no, keep what was on there, this comes on top | keep quote
but then only the one sink, the 36 | =0 SB33
ok good. delivery one twenty | delivery 120
# wet bar in a basement, two buddies
wet bar: 30 sink base, the wine rack cabinet, and a stemware holder | +1 SB30; +1 WRC3018; +1 GH30
plus a glass door 15 by 30 on the left and one on the right | +2 WG1530
no glass, plain 15 uppers same height | =0 WG1530; +2 W1530
he asks if it all can come put together. yeah do that | assembled
eh forget the put together part, leave that like it was | drop assembled
# fixing yesterday's mistake
quote: 2 W3036; 2 W1836; 1 WDC243612; 3 CM4; discount 12%; assembly fee 200
yesterday i put 36 high but the ceiling is nine foot so 42s everywhere | =0 W3036; =0 W1836; =0 WDC243612; +2 W3042; +2 W1842; +1 WDC244212
crown stays, just one more stick | +1 CM4
and no charge for the assembly, i promised her | assembly fee 0
the discount, should i... no leave that | -
# husband and wife argue about pots
farm sink base 36 and a 30 drawer bank each side | +1 FSB36; +2 DB30
he says pots go in drawers she says doors. she wins | =0 DB30; +2 B30
with 30 pull out trays in them, two in each | +4 ROLL-OUT30
one in each is plenty | =2 ROLL-OUT30
shes in zoho already, get me the record for Helen Marsh | zoho Helen Marsh
# all thumbs on a phone
quote: 1 B09POUT; 2 DB24; 1 SB36; 1 LS33; tax exempt
spce pullout 12 insted of 9 | =0 B09POUT; +1 B12POUT
normal tax pls tehy arent exmpt | tax default
lazy suzan shud be a 36 | =0 LS33; +1 LS36
and 1 mor 24 drawr base | +1 DB24
# builder with two flats
unit 1: sb33, b24, b12, w3330, w2430, w1230 | +1 SB33; +1 B24; +1 B12; +1 W3330; +1 W2430; +1 W1230
unit 2 is exactly the same | +1 SB33; +1 B24; +1 B12; +1 W3330; +1 W2430; +1 W1230
except no b12 in unit 2 | =1 B12
project Carver Row, and one hundred eighty for the truck | project Carver Row; delivery 180
# manager overrules the salesperson
quote: 2 B27; 1 SB36
ten percent off and 200 for assembly | discount 10%; assembly fee 200
forget the discount, manager said no | drop discount
assembly 150 then | assembly fee 150
and two w2730 | +2 W2730
hold on, manager says leave that assembly charge off too | drop assembly fee
# island, customer draws it in the air
island, three b24 on one side and on the back side the same | +6 B24
a skin panel for both ends | +2 SP2434.5 ?
back side drawers instead | =3 B24; +3 DB24
apply
send her the picture | then share picture
# landlord with several apartments
quote: 1 SB36; 2 B30; 1 B18; 2 W3030; 1 W1830; 1 W3618; discount $100; phone (781) 555-0147
landlord wants this kitchen for three apartments, so every cabinet times three | =3 SB36; =6 B30; =3 B18; =6 W3030; =3 W1830; =3 W3618
only two apartments, third one is still rented | =2 SB36; =4 B30; =2 B18; =4 W3030; =2 W1830; =2 W3618
not a hundred off, he gets eight percent | discount 8%
and take that phone number off, its his ex wifes | clear phone
# oven wall, dictated while walking
so on the tall wall they have a double oven cabinet thirty three by ninety and left and right of it a pantry each twenty four wide | +1 OVD3390; +2 PB245424
oh they want it up to ninety six the oven one | =0 OVD3390; +1 OVD3396
and on top of the pantries the matching pantry wall pieces forty two high | +2 PW244224
right side is a door i just saw so only the left pantry with its top | =1 PB245424; =1 PW244224
read it all back to me when its in | then read back
# customer asks for things we don't sell
quote: 1 SB36; 2 B24; 1 DB18
she wants quartz countertops and another b24 | +1 B24
a faucet too lol. oh and a sample door to take home | +1 SAMPLE DOOR
two sample doors actually, her sister wants one | =2 SAMPLE DOOR
# garage, the bottoms are done already
quote: 1 SB36; 2 B36
now uppers for the garage, 36 by 30 times five | +5 W3630
make two of those 24 wide | =3 W3630; +2 W2430
fillers, the 3 by 96, one for each end | +2 WF3 96
no the 30 high ones | =0 WF3 96; +2 WF3 30
no tax on this one | tax none
wait accounting says dont touch the tax | drop tax
# she got married
quote: 2 V3021; 1 VSD1521; name Kim Doyle; project Guest Bath
its not doyle anymore, kim ferraro | name Kim Ferraro
and its both baths now so take the project name off | clear project
two more of the drawer ones for the second bath | +2 VSD1521
hm one more, not two | =2 VSD1521
# where does the microwave go
microwave drawer base, next to it a 15 drawer base and a 15 with a door | +1 MDB30; +1 DB15; +1 B15
they'd rather have the microwave up high, all their uppers are 36 tall | =0 MDB30; +1 WMC2736
then a thirty base with doors where it was | +1 B30
two hundred ten for assembly | assembly fee 210
# same on the other side
quote: 1 SB36; 1 B18; 1 DB18; 1 W1842; 1 W3642; delivery 60
left of the sink is the 18 base and the 18 drawers, mirror that on the right | +1 B18; +1 DB18
the 18 upper too | +1 W1842
hmm the fridge goes on the right. no drawers there then | =1 DB18
put a fridge panel | +1 FRIDGE PANEL 3096
make that two, one each side of it. and delivery forty more, its third floor | =2 FRIDGE PANEL 3096; delivery 100
# assistant typing proper sentences, break room
Office break room: one 36 sink base, two 36 bases, three 36x30 wall cabinets. The client is Northgate Dental. | +1 SB36; +2 B36; +3 W3630; name Northgate Dental
One of the wall cabinets goes above the fridge and should only be 18 high. | =2 W3630; +1 W3618
Their number is 978-555-0103. | phone (978) 555-0103
apply
Please create this in Zoho. | then create in Zoho
Before that, three pieces of shoe molding. | +3 SHOE
# old man who haggles
quote: 2 B33; 1 SB33; 2 W3330; discount 5%; delivery 85; tax 6.25%
ok give him free delivery | delivery 0
now he wants ten percent as well. seven, final | discount 7%
he says he'll pay the 85 for delivery if he gets the ten. fine | delivery 85; discount 10%
deal, and a touch up kit on top | +1 TOUCHUP KIT
# U shape, corrects herself while dictating
ok starting left twenty four base then a lazy susan thirty six then a thirty drawer no sorry twenty four drawer then the sink thirty six then the other corner another susan same size and an eighteen base to finish | +1 B24; +2 LS36; +1 DB24; +1 SB36; +1 B18
second corner has to be a blind one the forty two | =1 LS36; +1 BBC42-18
that last eighteen make it the trash can one | =0 B18; +1 B18GC
add toe kick for all that | +1 TK8 ?
customer is gus pappas two p in the middle | name Gus Pappas
# taller, no, not taller
quote: 3 W2430; 1 W3012; 1 WBC2730; 2 LRM8
go up to 36 with the 24s | =0 W2430; +3 W2436
blind corner as well of course | =0 WBC2730; +1 WBC2736
she says too tall, put both back how they were | =3 W2430; =0 W2436; =1 WBC2730; =0 WBC2736
but the light rail, she wants the traditional one | =0 LRM8; +2 TLR8
# house flipper, two houses
2 v2418, 1 sb30, 2 w3024 | +2 V2418; +1 SB30; +2 W3024
and the same again for the house next door | +2 V2418; +1 SB30; +2 W3024
next door has only one bath so one vanity there | =3 V2418
all rta, he has a crew. and 5 off, percent | unassembled; discount 5%
# same guy, other bathroom
quote: 1 VSD3621L; 1 V2421; 2 W2430
forget everything thats on there, whole new plan, just the 42 vanity with the drawers on the right | start over; +1 VSD4221R
left | =0 VSD4221R; +1 VSD4221L
plus the 12 vanity drawers next to it | +1 VSD1221
apply
one more 12 on the other side | +1 VSD1221
# school purchasing, prices agreed by mail
six b30 for the school at 180 each | +6 B30 @180
and four w3030 at 120 | +4 W3030 @120
eight b30, same price | =8 B30 @180
uppers 110 not 120 | =4 W3030 @110
the contact there is Denise Okafor | name Denise Okafor
# finger on the quote lines
quote: 2 DB15; 2 B15; 1 SB36; 2 WF3 36; 1 BF3; assembly fee 180
those fillers, all out | =0 WF3 36; =0 BF3
no the base one stays | =1 BF3
these 15s become 18s, both kinds | =0 DB15; =0 B15; +2 DB18; +2 B18
then the filler goes too, theres no room anymore | =0 BF3
assembly one fifty | assembly fee 150
# customer mumbles, salesperson repeats
db18, db24, b36 | +1 DB18; +1 DB24; +1 B36
one of the drawer bases has to go | ask Which drawer base? / 18 wide / 24 wide
the smaller | =0 DB18
and the 9 inch end shelf there | +1 BES09
# last round before closing time
quote: 1 FSB36; 2 B30; 1 B18GC; 2 DB21; 4 CM4; delivery 95; tax none; name Priya Nair
ok last round: farm sink base out regular 36 in, drawers 24 instead of 21, crown five | =0 FSB36; +1 SB36; =0 DB21; +2 DB24; =5 CM4
oh no she loves the farm sink. back in, other one out | =1 FSB36; =0 SB36
tax like usual | tax default
once its in make her a picture | then make picture
skip the picture, shes leaving | drop then make picture
# mudroom, slow afternoon
mudroom. two 24 pantries and between them a 36 base | +2 PB245424; +1 B36
base with drawers | =0 B36; +1 DB36
a 36 by 12 wall cabinet above that, and two panels... no just the wall one | +1 W3612
sixty for delivery | delivery 60
its round the corner, forty | delivery 40
they'll carry it home, no delivery at all | drop delivery
# family business
quote: 2 B12; 1 SB30; 1 W3021; 2 W1230; discount 15%; project Elmwood 4B
its 4C not 4B, the project | project Elmwood 4C
no more family discount, they got divorced | no discount
the 12s, top and bottom, should be 15 | =0 B12; =0 W1230; +2 B15; +2 W1530
apply
ok ok five percent. dont tell my sister | discount 5%
# galley kitchen that gets cut in half
galley kitchen. left: b36, sb36, db18. right: b30, db30, 12 spice pullout. no uppers on the right, left gets 36 36 18 all 42 high | +1 B36; +1 SB36; +1 DB18; +1 B30; +1 DB30; +1 B12POUT; +2 W3642; +1 W1842
spice thing is a 9 | =0 B12POUT; +1 B09POUT
too much money, whole right side off | =0 B30; =0 DB30; =0 B09POUT
put the 30 drawers back at least | +1 DB30
hundred dollars off because they waited so long | discount $100
Wes Tolliver, 603 555 0175 | name Wes Tolliver; phone (603) 555-0175
# contractor on speakerphone, loading his truck
ok so sink base thirty six, a twenty four drawer base right of it, then two thirty inch bases | +1 SB36; +1 DB24; +2 B30
uppers all thirty six high, two thirties and a twenty four | +2 W3036; +1 W2436
scratch the twenty four upper, there's a window | =0 W2436
apply
he needs one more of the thirty bases | +1 B30
and run it tax exempt, he's got his certificate | tax exempt
# grandmother reads from a napkin, the salesperson repeats it
quote: 2 B24; 1 SB33; 2 W2430
she says the sink one should be the bigger one, thirty six | =0 SB33; +1 SB36
and a lazy susan for the corner, the 33 | +1 LS33
oh no wait, the corner takes the 36 | =0 LS33; +1 LS36
apply
her name's Ruth Adler | name Ruth Adler
# typed in a hurry, full of typos
quote: 3 B30; 1 B18GC; discount 5%
ad 2 w3630 adn a 30 micrwave drawer base | +2 W3630; +1 MDB30
make teh discount 8 | discount 8%
no trash pulout after all thye have a bin | =0 B18GC
# young father dictates for two bathrooms, no punctuation
okay small bathroom just one vanity thirty wide with the sink and one of those fifteen inch vanity drawer stacks next to it | +1 V3021; +1 VSD1521
do we do mirrors they would like one too | -
same again for the kids bath | +1 V3021; +1 VSD1521
and delivery eighty five | delivery 85
# landlord with three apartments
quote: 4 B30; 2 SB30; 4 W3030; project Alder Street
that's two apartments. he's got a third one, exactly the same, put that on too | +2 B30; +1 SB30; +2 W3030
but the third one gets a 33 sink base, not a 30 | =2 SB30; +1 SB33
apply
take 400 dollars off the whole thing | discount $400
call the project Alder Street Apartments | project Alder Street Apartments
# husband and wife disagree about drawers
she wants all drawers: a 30, a 24 and an 18 drawer base | +1 DB30; +1 DB24; +1 DB18
he says doors are cheaper. make the 30 a normal one | =0 DB30; +1 B30
okay she won, the 30 goes back to drawers | =0 B30; +1 DB30
and a sink base, thirty-three | +1 SB33
now he wants two of the smallest | =2 DB18
# house flipper haggling
quote: 6 B24; 2 W2442
b24s at 189 a piece for him | =6 B24 @189
he takes ten of them if we do 175. fine, do it | =10 B24 @175
boss says no way. regular price on those, but he still wants the ten | usual price B24
apply
crown too, four pieces of the four inch | +4 CM4
# salesperson with a bad ear for numbers
customer is Marcus Bell, 508 555 0117 | name Marcus Bell; phone (508) 555-0117
ends in 0171, sorry | phone (508) 555-0171
he wants a farm sink base with a 24 inch base on each side | +1 FSB36; +2 B24
apply
make the ones next to the sink thirties | =0 B24; +2 B30
only the left one actually, the right stays 24 | =1 B30; +1 B24
# woman redoing her laundry room
quote: 2 W3636; 1 B36; delivery 75
she's picking it up herself, no delivery | delivery 0
can we get a deep one above the washer, 36 wide 24 high 24 deep | +1 W362424
one over the dryer too | +1 W362424
hm, the dryer one should be normal depth, same size otherwise | =1 W362424; +1 W3624
# customer comes back with new plans
quote: 5 W3030; 3 B30; 1 SB36; name Lena Ortiz
forget everything on there, she's starting from scratch. two 36 bases and a 36 sink base | start over; +2 B36; +1 SB36
hang on, she wants to keep what she had, these come on top | keep quote
apply
one sink base is plenty she says | =1 SB36
and five of the uppers is too many, four | =4 W3030
# handy husband, wife shaking her head
quote: 2 B30; 2 W3030; assembly fee 180
he'll put them together himself, so flat packed and no assembly fee | unassembled; assembly fee 0
his wife just shook her head. assembled please, and put the 180 back | assembled; assembly fee 180
plus two skin panels, 24 by 34 and a half | +2 SP2434.5
# small kitchen, too many pantries
quote: 1 PB185424; 1 PB245424; 1 PW183024; 1 PW243024
one of the pantries has to go, bottom and top | ask Which pantry? / 18 wide / 24 wide
the skinny one | =0 PB185424; =0 PW183024
two pull out trays for the one that's left | +2 ROLL-OUT24
apply
one more tray | +1 ROLL-OUT24
# family planning an island
island, back to back, so two 36 bases facing one way and two the other | +4 B36
base end panel on either end | +2 BEP
the side with the stools should be 24s instead | =2 B36; +2 B24
toe kick all round | +1 TK8 ?
# customer with little English, the salesperson types what he hears
quote: 3 W1530; 2 B15
mister wants the fifteen ones to be eighteen, up and down | =0 W1530; +3 W1830; =0 B15; +2 B18
no no, only down. up stay fifteen | =0 W1830; =3 W1530
apply
good. and ten percent because he pays cash | discount 10%
# student furnishing a rented room
floating shelves in 36, two please | +2 BEFF36-B ?
it's the ones with the O at the end she liked | =0 BEFF36-B; +2 BEFF36-O
one more but only 30 long, same finish | +1 BDFF30-O
and a touch up kit | +1 TOUCHUP KIT
# salesperson who promises too much
quote: 1 OVD3390; 2 B24; 1 FRIDGE PANEL 3096
fifteen off. percent | discount 15%
and a second fridge panel for the other side | +1 FRIDGE PANEL 3096
ugh, manager says no discount on this one | drop discount
apply
now show her what it looks like, make a picture | then make picture
# kitchen fitter who knows his corners
quote: 1 LS36; 3 B30; 1 SB36; 4 W3030
susan's out, blind corner instead, the 42 | =0 LS36; +1 BBC42-18
blind up top too, twenty seven by thirty | +1 WBC2730
three inch filler for each of those | +1 BF3; +1 WF3 30
# two customers mixed up at the counter
quote: 2 VSD4821; tax exempt
they're not exempt, that was the church lady. usual tax | tax default
oh they live in new hampshire, so no tax at all | tax none
plus a 36 vanity with drawers, the L one | +1 VSD3621L
apply
other hand, sorry | =0 VSD3621L; +1 VSD3621R
# indecisive man in a suit
quote: 8 W1236
half of those are enough | =4 W1236
let's say six actually | =6 W1236
and glass doors for two of them | +2 WG1236
now he's looking at the glass again... all of them get it | =6 WG1236
# builder reads codes off a plan
B12 B15 B18 one each, SB33, then W1242 W1542 W1842 one each | +1 B12; +1 B15; +1 B18; +1 SB33; +1 W1242; +1 W1542; +1 W1842
double the uppers | =2 W1242; =2 W1542; =2 W1842
apply
lose the b12 and stretch the b15 to a 27 | =0 B12; =0 B15; +1 B27
save me a copy once that's on | then save copy
# football fan building a basement bar
wine rack cabinet, stemware holder, and a thirty base underneath | +1 WRC3018; +1 GH30; +1 B30
do we have a wine fridge to go with that? he'd take one | -
a second base then, 24 | +1 B24
knock 50 bucks off | discount $50
# neighbours who know the owner
quote: 4 B36; 4 W3636; delivery 120; discount 5%
they live round the corner, make delivery 60 | delivery 60
or you know what, free delivery but then no discount | delivery 0; no discount
they did the math. five percent back on, and they pay the 60 | discount 5%; delivery 60
apply
uppers at 210 each | =4 W3636 @210
# quote saved under the wrong person
quote: 1 SB30; 2 B18; name Tom Greer; phone (781) 555-0162; project Garage
this isn't Tom's, it's his sister's, Joan Greer. take his number off, I don't have hers | name Joan Greer; clear phone
two wall cabinets for her, 18 wide, 30 high | +2 W1830
and it's not a garage, just leave the project empty | clear project
781 555 0126 is her cell | phone (781) 555-0126
# office-minded saleswoman
quote: 2 B30
pull up Nadia Khoury's record from Zoho for this one | zoho Nadia Khoury
and three more of the thirties | +3 B30
apply
one of them with drawers instead | =4 B30; +1 DB30
create it in zoho when that's on there | then create in Zoho
# writer who wants a desk nook
little desk nook: a 30 knee drawer with an 18 drawer base either side | +1 FD30; +2 DB18
her chair is wider than that, so the 36 | =0 FD30; +1 FD36
two wall cabs over it, 18 by 36 | +2 W1836
apply
swap one of the uppers for the open end shelf, same height | =1 W1836; +1 WEOS36
# new guy on the floor, types like a text message
quote: 2 W3012; 1 W3018; 3 B24
need 1 more of the 12 high ones | +1 W3012
nvm make all the 12 highs 15 high | =0 W3012; +3 W3015
k n crown 5 sticks, the lil 2 inch one | +5 CM2
# young couple over their budget
quote: 2 DB30; 1 DB24; 1 SB36; 2 W3042; 1 W2442
it's too much for them. plain bases in place of the drawer bases | =0 DB30; +2 B30; =0 DB24; +1 B24
and the uppers 30 high, not 42 | =0 W3042; +2 W3030; =0 W2442; +1 W2430
she'd like at least one with drawers, the 24 | =0 B24; =1 DB24
apply
they're nearly there. 3 percent off and they sign | discount 3%
# plumber measuring while he talks
thirty six sink base in the middle, a thirty base each side, that's his eight foot | +1 SB36; +2 B30
sink's only a 30 it turns out, so 33s beside it | =0 SB36; +1 SB30; =0 B30; +2 B33
uppers over the two side ones, same width, 30 high | +2 W3330
do him ten percent, he sends me people | discount 10%
# trim carpenter
quote: 5 W3036; 5 B30; 1 SB36
scribe, three, and light rail, the traditional, four | +3 SM8; +4 TLR8
let me look at his photo... no that's the plain light rail, not the traditional | =0 TLR8; +4 LRM8
toe kick too | +1 TK8 ?
apply
he counted himself, he wants three toe kicks | =3 TK8
# woman who only came for a sample
she only wants a sample door today | +1 SAMPLE DOOR
and one to take to her sister | +1 SAMPLE DOOR
ten bucks each | =2 SAMPLE DOOR @10
her name's Priya Nair | name Priya Nair
# curious customer who asks more than he buys
quote: 3 B30; 1 SB36; discount 10%
how many thirties do I have on there | -
ok two more | +2 B30
what would it come to without the discount? just curious, don't change anything | -
apply
alright the sale's over, discount has to come off | no discount
# cook describes her stove wall
left of the range a 12 drawer base and a 24 base | +1 DB12; +1 B24
same on the other side | +1 DB12; +1 B24
on the right it's a spice pullout, not drawers. also 12 | =1 DB12; +1 B12POUT
apply
and a 30 by 18 upper over the range, normal depth | +1 W3018
# tall man with a tall ceiling
quote: 1 OVD3384; 2 PB245424; name Sam Whitlock
ceiling's higher than he thought, so the oven cabinet in 96 | =0 OVD3384; +1 OVD3396
and the 42 high tops for the pantries, both | +2 PW244224
only one pantry after all, he needs the room for the fridge | =1 PB245424; =1 PW244224
fridge panel as well then. one side's a wall so just the one | +1 FRIDGE PANEL 3096
# parish hall committee
quote: 6 B36; 3 SB36; 6 W3636; project St. Anne Hall
they're a nonprofit, no sales tax, I have the exemption form here | tax exempt
father mike says two sinks will do | =2 SB36
read it all back to me once it's on there | then read back
apply
two hundred for assembly | assembly fee 200
# man who forgot how high his ceiling is
uppers 12 15 18 wide all forty two high | +1 W1242; +1 W1542; +1 W1842
two of the middle one | =2 W1542
ceiling's only eight foot with a soffit. thirty six high then, everything | =0 W1242; =0 W1542; =0 W1842; +1 W1236; +2 W1536; +1 W1836
apply
wall fillers to match, three inch, 3 of them | +3 WF3 36
# salesperson juggling two tabs
quote: 2 B27; 1 B33
add a b21 and a db21 | +1 B21; +1 DB21
sorry wrong customer, take those two out again | =0 B21; =0 DB21
this one gets a 33 lazy susan | +1 LS33
and his 33 base goes, that's where the susan sits | =0 B33
# lady with her good china
quote: 4 W3030; 1 WDC243012
glass door for the diagonal | +1 WDCG2430
and crown, the big one, 6 | +6 CM4
eh, 5 does it | =5 CM4
apply
her china's in the dining room now, so no glass | =0 WDCG2430
# bath designer, very sure of herself
double vanity: two 24 by 21 sink cabinets with a 12 drawer unit in between | +2 V2421; +1 VSD1221
they'd rather have 30s for the sinks | =0 V2421; +2 V3021
drawer units on the outsides too, so three in all | =3 VSD1221
all of it assembled please | assembled
# bad phone line
quote: 3 B30; 2 W3030
he says fifteen... no, fifty. fifty dollars off | discount $50
does he mean percent?? no, dollars. ok so that's right as it is | -
delivery's 110 out to his place | delivery 110
apply
his number is 413 555 0188 | phone (413) 555-0188
# neat freak who wants every side covered
quote: 3 W3642; 3 B36; 1 SB36
a wall end panel on each end of the uppers | +2 WEP1242
the decorative door ones, not the plain | =0 WEP1242; +2 DP1242
same style for the base ends, 24 deep | +2 DP2434.5
wait, one end's against the wall, up and down. so half of those panels | =1 DP1242; =1 DP2434.5
# retired engineer, dictates like a parts list
Quantity two, 21 inch drawer base. Quantity one, 27 inch base. Quantity one, 33 inch sink base. | +2 DB21; +1 B27; +1 SB33
Correction. The drawer bases are 24. | =0 DB21; +2 DB24
apply
Pull-out trays for the 27, quantity two. | +2 ROLL-OUT27
Price them at 65 each. | =2 ROLL-OUT27 @65
On reflection the list price is correct for those. | usual price ROLL-OUT27
# remodeler in a rush before lunch
quote: 2 B30; 1 SB36; 2 W3030
one more of each | +1 B30; +1 SB36; +1 W3030
not the sink obviously | =1 SB36
open it in plandrel when it's in | then Plandrel
# couple, he came last week, she pays today
quote: 3 W2436; 2 B24; name Al Romano; phone (617) 555-0109
put it on his wife, Teresa Romano | name Teresa Romano
phone stays the same | -
she'd like thirty wide where it says twenty four, top and bottom | =0 W2436; +3 W3036; =0 B24; +2 B30
apply
share the picture with her | then share picture
# short man, microwave too high, then too low
quote: 1 MDB30; 2 W3036; 2 B30
microwave goes up on the wall, not in the base. same height as the other uppers | =0 MDB30; +1 WMC2736
he's reaching up... no, back down with it, like it was | =0 WMC2736; =1 MDB30
and one of the uppers shorter then, 30 by 30 | =1 W3036; +1 W3030
# office manager fitting a kitchenette
project's called Brightwater Dental. sink base thirty, two 24 bases, three uppers 24 by 30 | project Brightwater Dental; +1 SB30; +2 B24; +3 W2430
one of the bases with drawers | =1 B24; +1 DB24
apply
trash can cabinet too | +1 B18GC
make that two, one's for recycling | =2 B18GC
# regular who always asks for a better price
quote: 7 W3030; discount 10%
twelve percent, he's a repeat customer | discount 12%
nah, leave it at the ten | discount 10%
he'll live. but five uppers, not seven | =5 W3030
and a touch-up kit, five dollars for him | +1 TOUCHUP KIT @5
# mother with small children and sharp corners
quote: 4 B30; 1 B24
an angled end by the doorway so nobody bumps into it | +1 BEA12
and the nine inch shelf at the other end | +1 BES09
too long now. the 24 becomes a 15 | =0 B24; +1 B15
apply
still tight, lose the shelf | =0 BES09
# warehouse guy, counts everything
W3030 x4 B30 x4 SB36 x1 BF3 x2 | +4 W3030; +4 B30; +1 SB36; +2 BF3
x3 on both thirties | =3 W3030; =3 B30
paint x1 | +1 PAINT
apply
W3030 x2 more | +2 W3030
fillers the 6 not the 3 | =0 BF3; +2 BF6
# elderly brothers sharing a house
quote: 2 B36; 1 SB36; delivery 90; assembly fee 150
they're asking for a granite countertop with it | -
right, we don't carry that. knee drawer then, 36, so one of them can sit down to peel | +1 FD36
which means one of the 36 bases can go | =1 B36
and waive the assembly | assembly fee 0
# farmhouse owner who went off the farmhouse look
quote: 1 FSB36; 2 DB36; 4 W3636; project Barn
she hates the farm sink now. normal sink base, same size | =0 FSB36; +1 SB36
make a picture once that's in | then make picture
no time for the picture, she's leaving | drop then make picture
apply
rename the project, Barn Kitchen | project Barn Kitchen
# showroom veteran, types while the customer talks
sink base 36 with a b24 on each side and the 33 susan in the corner | +1 SB36; +2 B24; +1 LS33
make the susan the bigger one | =0 LS33; +1 LS36
apply
he wants drawers left of the sink not doors, same width | =1 B24; +1 DB24
can you do a picture so his wife can see it | then make picture
# dictated, no punctuation, nine foot ceilings come up late
okay so we got uh three thirty by thirty walls and one thirty six by thirty and then underneath three b30 and a sink base thirty six | +3 W3030; +1 W3630; +3 B30; +1 SB36
no wait the ceilings are nine foot so the uppers go forty two high all of them | =0 W3030; =0 W3630; +3 W3042; +1 W3642
and put crown on it | +1 CM2 ?
the two inch crown four sticks | =4 CM2
# a landlord who does several units alike
quote: 4 B30; 4 W3030; 1 SB36; discount 10%
that's one apartment. he's doing three, all identical, so triple everything | =12 B30; =12 W3030; =3 SB36
for that many he gets 15 off not 10 | discount 15%
apply
one of the apartments fell through, so it's only two now | =8 B30; =8 W3030; =2 SB36
discount stays, I gave him my word | -
# a lady with a new fridge
quote: 2 W3036; 1 W3018; 1 B36; 2 DB18; delivery 90
fridge is wider than she thought, the cabinet over it has to be a 36, still 18 high | =0 W3018; +1 W3618
make that one 24 deep so she can reach it | =0 W3618; +1 W361824
she'll pick it all up herself, no delivery | delivery 0
husband just said not in his truck. put the 90 back | delivery 90
# two bathrooms, then only one
Two bathrooms. One gets a 36 vanity sink, the other a 24, both 21 deep | +1 V3621; +1 V2421
15 inch drawers next to the 36 | +1 VSD1521
same next to the other one | +1 VSD1521
apply
the small bath is off, his brother has a vanity for it. everything for that room out | =0 V2421; =1 VSD1521
# tall units, customer measured wrong
quote: 1 OVD3390; 2 PB185424; 2 PW183624; name Irene Kolb
they measured again, ceiling's higher, so the oven tower is the 96 | =0 OVD3390; +1 OVD3396
and 42 for the pantry tops then so it lines up | =0 PW183624; +2 PW184224
she only has room for one pantry, bottom and top | =1 PB185424; =1 PW184224
irenes cell 617 555 0188 | phone (617) 555-0188
# contractor who wants it flat, then doesn't
12 b30s and 6 db18, all flat pack, his guys put them together | +12 B30; +6 DB18; unassembled
tax exempt, he's got a certificate | tax exempt
ah shoot it expired in june. regular tax | tax default
apply
now he'd rather have us build them, 400 for the assembly | assembled; assembly fee 400
# takes out too much at first
quote: 3 B30; 2 B24; 1 SB36; 3 W3030; 2 W2430
lose the 24s, up and down | =0 B24; =0 W2430
hang on, not the lower ones | =2 B24
and one of the 30 uppers turns into the microwave one, the 27 by 30 | =2 W3030; +1 WMC2730
# thought it was a new kitchen, it was an addition
quote: 5 B30; 2 SB36; discount 10%; name Ron Vega
forget what's on there, whole new kitchen: b36, sink base 33, two db15 | start over; +1 B36; +1 SB33; +2 DB15
oh no wait, this comes on top of what he had. leave the old stuff on | keep quote
apply
how many sink bases is that now | -
ok one trash can cabinet and he's done | +1 B18GC
# prices made at the counter
quote: 4 B36; 2 W3636
do the b36s at 240 for him | =4 B36 @240
and the uppers 150 apiece | =2 W3636 @150
boss is shaking his head at the bases. list price on those | usual price B36
one more upper, same deal as the others | +1 W3636
# the wife is the one who buys
quote: 1 SB36; 2 DB24; 2 B18; 4 W3030; name Lou Marsh; phone (508) 555-0119
its not lou buying its his wife, put it under gina marsh | name Gina Marsh
her number is five oh eight five five five oh one six two | phone (508) 555-0162
call the job Marsh Cape | project Marsh Cape
good, then get it into zoho as an estimate | then create in Zoho
# an L-shaped kitchen in one breath
L shape. Blind base in the corner, the 42, then a b30, sink base 36, a 24 drawer base. Uppers all 42 high, two 30s and a 24 and the diagonal in the corner | +1 BBC42-18; +1 B30; +1 SB36; +1 DB24; +2 W3042; +1 W2442; +1 WDC244212
he hates blind corners, his arm's too short he says. lazy susan, 36 | =0 BBC42-18; +1 LS36
glass door for that corner upper | +1 WDCG2442
apply
no glass after all, she'd have to keep it tidy | =0 WDCG2442
# small parts at the end of a long day
quote: 6 W3036; 2 B30; 1 SB36
3 inch fillers, two for the bases | +2 BF3
two up top as well, as high as the wall cabs are | +2 WF3 36
he says one of each will do | =1 BF3; =1 WF3 36
n a touchup kit | +1 TOUCHUP KIT
# trading widths back and forth
quote: 2 B30; 1 B36; 1 B24
the 36 and one of the 30s go, three more 24s come in for them | =1 B30; =0 B36; +3 B24
thats too many 24s. three in all | =3 B24
she misses the 36 already, back in with it | =1 B36
take a 24 out to make room | =2 B24
# typos, one thumb on the phone
2 w3o30 2 b3o 1 sb 36 pls | +2 W3030; +2 B30; +1 SB36
srry 3 of teh b3o | =3 B30
dlvry 120 | delivery 120
make taht 150 its a 3rd floor walkup | delivery 150
# which discount is better
quote: 10 B30; discount $200
instead of the 200 off do ten percent | discount 10%
hm no, leave the discount like it was | drop discount
three base end panels | +3 BEP
four, the peninsula is open on both sides | =4 BEP
# an island that shrinks
Island. Three 30 drawer bases in a row and a 12 spice pullout at each end | +3 DB30; +2 B12POUT
too long, she can't get round it. skip the middle drawer one | =2 DB30
back is bare so skin panels, 24 by 34 and a half, three of them | +3 SP2434.5
apply
two of the decorative door panels for the ends, same size as the skins | +2 DP2434.5
thanks, now read me the whole quote | then read back
# one for him, one for mom
quote: 2 W1536; 2 W3036; name Felix Arden
his mom wants the very same, so all of that twice | =4 W1536; =4 W3036
mom only needs one of the 15s though | =3 W1536
project is Arden Two Kitchens | project Arden Two Kitchens
# tears over a farm sink
quote: 1 FSB36; 2 B30; 2 B15
farm sink's over budget. regular sink base, same width | =0 FSB36; +1 SB36
ok she's nearly crying, give her the farm sink back | =0 SB36; =1 FSB36
but the 15s become spice pullouts then, the nine inch | =0 B15; +2 B09POUT
apply
just one of those, how much spice can you have | =1 B09POUT
# the right Beltran
quote: 2 B24
he's in Books already, Arturo Beltran, pull his record | zoho Arturo Beltran
thats his dad. Mateo Beltran is the one | zoho Mateo Beltran
4 db24 | +4 DB24
instead of the b24s i mean | =0 B24
# someone who needs "a pantry"
they need a pantry, floor one | +1 PB185424 ?
the wider one | =0 PB185424; +1 PB245424
and the piece that goes on top, 36 high | +1 PW243624
apply
she loves it. make it a pair, top and bottom | =2 PB245424; =2 PW243624
# which thirty
quote: 3 B30; 3 W3030; 1 SB36; delivery 90
take one of the 30s out | ask Which 30? / the base / the wall
the wall | =2 W3030
apply
now a base one out too or it looks crooked | =2 B30
# mouldings, customer wants it dressed up
quote: 4 W3042; 2 W1842
two inch crown, five sticks, and five of the plain 8 foot light rail | +5 CM2; +5 LRM8
she points at the traditional light rail on the display. that one instead | =0 LRM8; +5 TLR8
scribe, two | +2 SM8
crown's more than they need, four | =4 CM2
# a church, and then not a church
quote: 2 V3021
it's for a church so they're exempt from tax | tax exempt
apply
turns out the church isn't paying, he is, out of pocket. so usual sales tax | tax default
two of the 12 inch drawer units to go beside the vanities | +2 VSD1221
his name is Neal Forsythe | name Neal Forsythe
# a cheaper version to show
quote: 6 B30; 6 W3030; discount 10%; name Sunil Rao
save me a copy of this one before i wreck it | then save copy
apply
now the cheap version. four and four, and no discount | =4 B30; =4 W3030; no discount
he heard that lol. give him 5 percent | discount 5%
# corrects himself in mid-sentence
gimme uh four no five base thirties and a twenty four no a twenty one drawer base | +5 B30; +1 DB21
uppers same widths as the five below thirty high | +5 W3030
scratch the drawer one | =0 DB21
okay bring drawers back but in twenty four | +1 DB24
# left and right of the sink
quote: 1 SB33
left of the sink goes a 15 drawer base, then a b24, then a b9 | +1 DB15; +1 B24; +1 B09
same on the other side | +1 DB15; +1 B24; +1 B09
except no 9 there, there's a radiator | =1 B09
apply
those drawer ones go up to 18, both sides | =0 DB15; +2 DB18
# wants things we don't carry
quartz top and a b27 | +1 B27
knobs, brushed brass | -
fine he'll get that at the hardware store. a wine rack over the fridge | +1 WRC3018
and the thing the glasses hang from | +1 GH30
# his back went out
quote: 8 B30; assembly fee 250; delivery 90
they all go out flat packed, he builds them himself, so no assembly fee | unassembled; assembly fee 0
he just called, threw his back out. we build them, 300 | assembled; assembly fee 300
apply
take delivery off, poor guy | delivery 0
two more of the 30s | +2 B30
# open shelves, no uppers
no uppers, open shelving. four of the beff36-o | +4 BEFF36-O
two of them in 42 instead | =2 BEFF36-O; +2 BEFF42-O
nah all 42 she says | =0 BEFF36-O; =4 BEFF42-O
# too high for grandma
quote: 2 W3030; 1 WBC2730; 2 W1830; 3 B30
everything up top goes to 36 tall | =0 W3030; =0 WBC2730; =0 W1830; +2 W3036; +1 WBC2736; +2 W1836
grandma can't reach that. back to the 30 high ones | =0 W3036; =0 WBC2736; =0 W1836; =2 W3030; =1 WBC2730; =2 W1830
a glass door for one of the 18s | +1 WG1830
apply
glass on the other 18 as well | +1 WG1830
# picture yes, picture no
quote: 1 LS36; 2 B33; 1 SB30
sink's a 33 now | =0 SB30; +1 SB33
picture when that's done | then make picture
forget the picture, they have to run | drop then make picture
one b33 less | =1 B33
# trays
quote: 3 B24; 2 B30; 1 SB36
pull out trays for the 24s, two in each | +6 ROLL-OUT24
one in each, two is overkill | =3 ROLL-OUT24
and one each in the b30s | +2 ROLL-OUT30
apply
one b30 turns into a drawer base so its tray goes too | =1 B30; +1 DB30; =1 ROLL-OUT30
# galley kitchen, dishwasher and all
Galley. Left wall: fridge with a fridge panel each side and a 36 wide 24 high 24 deep above it, b18, dishwasher, sink base 36, b12. Right wall: a 36 drawer base and two b15 | +2 FRIDGE PANEL 3096; +1 W362424; +1 B18; +1 SB36; +1 B12; +1 DB36; +2 B15
only one panel, there's a wall on the other side | =1 FRIDGE PANEL 3096
those two 15s, make it one 30 | =0 B15; +1 B30
apply
Bea Lindqvist, 978 555 0147 | name Bea Lindqvist; phone (978) 555-0147
send her the picture | then share picture
# somebody else's name on it
quote: 1 B36; name Carl Dunn; phone (781) 555-0120
carl's got nothing to do with this, take his name and number off | clear name; clear phone
it's for Yolanda Pike | name Yolanda Pike
two more 36 bases for her | +2 B36
no, one more | =2 B36
# haggling to the last dollar
quote: 4 W3030; 4 B30; discount 5%
he signs today so 12 percent | discount 12%
now he's asking for 15, not happening | -
ok ok, 250 dollars flat instead of the percent and we shake on it | discount $250
apply
he can live with one upper less | =3 W3030
# laundry room
laundry room, two 36 by 30 uppers, a b24 and a trash can base next to it | +2 W3630; +1 B24; +1 B18GC
apply
washer lid hits those uppers. the 24 high ones, same width | =0 W3630; +2 W3624
toe kick | +1 TK8 ?
and shoe molding, three | +3 SHOE
# points at them by size
quote: 2 DB18; 2 DB24; 1 DB36
the big one's out, two more of the middle ones instead | =0 DB36; +2 DB24
the small ones too, out | =0 DB18
hm leave her one small one | =1 DB18
310 each for the 24s | =4 DB24 @310
# talked past each other
quote: 5 W2430; 5 B24; 1 SB36; discount 10%; delivery 75; name Owen Tate; project Tate Rental
3 more b24 | +3 B24
sorry, I meant three altogether, not three more | =3 B24
and take his discount off, it's a rental | no discount
he just reminded me I promised it. leave the discount alone | drop discount
apply
rename the project, Tate Duplex | project Tate Duplex
# around the range
quote: 1 MDB30; 2 B21; 1 SB36; 1 W3018
no microwave drawer, a normal 30 drawer base there | =0 MDB30; +1 DB30
above the range a 12 high instead of the 18 | =0 W3018; +1 W3012
hood guy says 18 was right. undo that one | =0 W3012; =1 W3018
whats a b21 run these days | -
# the old one is still there
quote: 3 B30; 1 SB36; 3 TK8
add a sink base in navy | +1 SB36_NS
take the white one off | =0 SB36
quote: 3 B30; 1 SB36; 3 TK8
add a sink base in navy | +1 SB36_NS
apply
take off the old one | =0 SB36
# the trim keeps its color
quote: 3 B30; 2 B24; 1 SB36; 3 TK8
lowers navy toe kick stays white | =0 B30; +3 B30_NS; =0 B24; +2 B24_NS; =0 SB36; +1 SB36_NS
quote: 3 B30; 2 B24; 1 SB36; 3 TK8
lowers navy white toe kick | =0 B30; +3 B30_NS; =0 B24; +2 B24_NS; =0 SB36; +1 SB36_NS
quote: 3 B30; 2 B24; 1 SB36; 3 TK8
lowers navy blue leave the toe kick white | =0 B30; +3 B30_NS; =0 B24; +2 B24_NS; =0 SB36; +1 SB36_NS
quote: 3 B30; 2 B24; 1 SB36; 3 TK8
lowers navy toe kick navy too | =0 B30; +3 B30_NS; =0 B24; +2 B24_NS; =0 SB36; +1 SB36_NS | =0 TK8; +3 TK8_NS
# the same toe kick as now
quote: 3 B30; 1 SB36; 3 TK8
lowers navy same toe kick | =0 B30; +3 B30_NS; =0 SB36; +1 SB36_NS
quote: 3 B30; 1 SB36; 3 TK8
navy lowers toe kick as is | =0 B30; +3 B30_NS; =0 SB36; +1 SB36_NS
quote: 3 B30; 1 SB36; 3 TK8
she wants navy for the base cabinets white toe kick is fine | =0 B30; +3 B30_NS; =0 SB36; +1 SB36_NS
quote: 3 W3036; 4 CM4
uppers gray same crown | =0 W3036; +3 W3036_GS
quote: 3 W3036; 4 CM4
gray uppers white molding | =0 W3036; +3 W3036_GS
quote: 3 W3036; 4 CM4
uppers in gray crown's fine | =0 W3036; +3 W3036_GS
# trim in the color of its cabinets
quote: 3 B30; 1 SB36; 3 TK8
lowers navy same color toe kick | =0 B30; +3 B30_NS; =0 SB36; +1 SB36_NS | =0 TK8; +3 TK8_NS
quote: 3 B30; 1 SB36; 3 TK8
lowers navy same for the toe kick | =0 B30; +3 B30_NS; =0 SB36; +1 SB36_NS | =0 TK8; +3 TK8_NS
quote: 3 B30; 1 SB36; 3 TK8
lowers navy no white toe kick | =0 B30; +3 B30_NS; =0 SB36; +1 SB36_NS | =0 TK8; +3 TK8_NS
quote: 3 W3036; 4 CM4
uppers gray same gray crown | =0 W3036; +3 W3036_GS | =0 CM4; +4 CM4_GS
# takes some off a quote with a discount and delivery, which both stay
quote: 3 W3036; 2 W1836; 3 B30; 2 B24; discount 10%; delivery 150
take one of the thirty bases off | =2 B30
one thirty base comes off | =1 B30
pull one of the 24s off | =1 B24
take one eighteen upper off and add a 24 | =1 W1836; +1 W2436
one more b24 delivery included | +1 B24
quote: 3 B30; 2 B24; 1 SB36; 1 DB18
b36 by the stove | +1 B36
lazy susan 36 | +1 LS36
trash pullout | +1 B18GC
apply
db24 and a b36 x2 | +1 DB24; +2 B36
`;
