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
`;
