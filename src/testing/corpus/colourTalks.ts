/**
 * Conversations that change the color of a kitchen, in the format of `spokenTalks.ts`. "B30" is white, "B30_GS" gray
 * and "B30_NS" navy.
 */
export const COLOUR_TALKS = `
# a couple that can't agree
quote: 3 W3030; 1 W1830; 2 B30; 1 SB36; 1 DB18
uppers stay white, lowers turn gray | =0 B30; =0 SB36; =0 DB18; +2 B30_GS; +1 SB36_GS; +1 DB18_GS
he says gray is sad, navy then | =0 B30_GS; =0 SB36_GS; =0 DB18_GS; +2 B30_NS; +1 SB36_NS; +1 DB18_NS
apply
she's crying. all white like it was | =0 B30_NS; =0 SB36_NS; =0 DB18_NS; +2 B30; +1 SB36; +1 DB18
# contractor, short of words
quote: 4 B30; 2 B24; 6 W3036; 2 TK8
bases in gray | =0 B30; =0 B24; +4 B30_GS; +2 B24_GS | =0 TK8; +2 TK8_GS
n the toe kick |
apply
6 uppers same gray | =0 W3036; +6 W3036_GS
# an island in another color
quote: 3 DB30; 2 B24; 1 SB36; 3 W3036
island is going to be navy, that's the three drawer bases | =0 DB30; +3 DB30_NS
and two end panels to match it | +2 BEP_NS
one b24 moves over to the island, so that one's navy too | =1 B24; +1 B24_NS
apply
navy b24 is too much, back to white | =0 B24_NS; +1 B24
# dictated in the car
quote: 2 B30; 1 LS36; 1 SB33; 4 W3042; 1 PB185424
so the whole kitchen in gray please everything we have on there | =0 B30; =0 LS36; =0 SB33; =0 W3042; =0 PB185424; +2 B30_GS; +1 LS36_GS; +1 SB33_GS; +4 W3042_GS; +1 PB185424_GS
except the pantry the pantry stays white | =0 PB185424_GS; =1 PB185424
apply
um and add another b thirty in gray | +1 B30_GS
# counts every one of them
quote: 5 W3030; 3 B36; 1 DB24
two of the five w3030 in navy, other three stay how they are | =3 W3030; +2 W3030_NS
one b36 gray | =2 B36; +1 B36_GS
make it all three b36 | =0 B36; =3 B36_GS
apply
and the drawer one in gray, plus one more of it | =0 DB24; +2 DB24_GS
# typing with one hand
quote: 2 B18; 2 B21; 2 W1830; 2 W2130
can u swich the 18s to grey | =0 B18; =0 W1830; +2 B18_GS; +2 W1830_GS
just the base 18s srry | =0 W1830_GS; =2 W1830
b21 grey 2 | =0 B21; +2 B21_GS
# swaps size and color at once
quote: 1 SB36; 3 B30; 2 W3030
the sink base should be a 33 and gray | =0 SB36; +1 SB33_GS
two of the b30s become navy drawer bases | =1 B30; +2 DB30_NS
apply
uppers 36 high and in gray | =0 W3030; +2 W3036_GS
# wants to see what it costs
quote: 4 W3036; 4 B30; 1 SB36; discount 5%
price it in navy for me, uppers and lowers | =0 W3036; =0 B30; =0 SB36; +4 W3036_NS; +4 B30_NS; +1 SB36_NS
ouch. only the sink base in navy, rest white again | =0 W3036_NS; =0 B30_NS; =4 W3036; =4 B30
10 percent then | discount 10%
apply
ok she'll take the b30s in navy after all, 210 each | =0 B30; +4 B30_NS @210
# mouldings have to match
quote: 3 W3036; 2 W1836; 4 CM4; 2 LRM8
walls in gray with the crown and the light rail | =0 W3036; =0 W1836; =0 CM4; =0 LRM8; +3 W3036_GS; +2 W1836_GS; +4 CM4_GS; +2 LRM8_GS
no crown though, take it off | =0 CM4_GS
apply
one stick of white light rail for the laundry | +1 LRM8
# vanity people
quote: 1 V3621; 2 VSD1221
vanity in navy, the drawers either side white | =0 V3621; +1 V3621_NS
hmm no, all three navy | =0 VSD1221; +2 VSD1221_NS
# the wrong color was typed in
quote: 3 B30_GS; 2 W3030_GS; 1 SB36_GS
that was supposed to be white, not gray | =0 B30_GS; =0 W3030_GS; =0 SB36_GS; +3 B30; +2 W3030; +1 SB36
apply
but I need one gray b30 for the office | +1 B30_GS
# half and half
quote: 4 B30; 4 W3030; 1 FSB36
half of the bases gray, half white | =2 B30; +2 B30_GS
farm sink gray | =0 FSB36; +1 FSB36_GS
apply
the other two bases as well | =0 B30; +2 B30_GS
and lose one upper | =3 W3030
# rents out the basement
quote: 2 B30; 2 W3030; 1 SB30
same again in gray for downstairs | +2 B30_GS; +2 W3030_GS; +1 SB30_GS
apply
no sink downstairs, take the gray one off | =0 SB30_GS
# long sentence with everything in it
quote: 2 W3036; 1 W3618; 2 B24; 1 SB36; 1 DB15; delivery 90
ok so they're keeping the white uppers but the sink base and both b24s go gray, the db15 becomes a db18 in gray, and delivery is 120 | =0 SB36; =0 B24; =0 DB15; +1 SB36_GS; +2 B24_GS; +1 DB18_GS; delivery 120
over the fridge gray too | =0 W3618; +1 W3618_GS
# only the one by the window
quote: 3 W3036; 2 B36; 1 DB36
the 36 drawer base turns navy, nothing else does | =0 DB36; +1 DB36_NS
the w3036 over it as well, just that one | =2 W3036; +1 W3036_NS
apply
nope, she hates the upper. white | =0 W3036_NS; =3 W3036
# reads back from his notes
quote: 2 W3042; 2 W2442; 1 WDC244212; 2 B30; 2 B24; 1 LS36
Uppers: gray. Lowers: navy. | =0 W3042; =0 W2442; =0 WDC244212; =0 B30; =0 B24; =0 LS36; +2 W3042_GS; +2 W2442_GS; +1 WDC244212_GS; +2 B30_NS; +2 B24_NS; +1 LS36_NS
Lazy susan: gray, it's between the two. | =0 LS36_NS; +1 LS36_GS
apply
Add 1 skin panel 24 x 34.5, navy. | +1 SP2434.5_NS
# in a hurry
quote: 5 B30
3 gray | =2 B30; +3 B30_GS
all 5 | =0 B30; =5 B30_GS
w3030 white x5 | +5 W3030
apply
uppers gray 2 | =0 W3030; +5 W3030_GS
`;

/** Conversations for a catalog that has the colors in its items' names, such as "Gray Shaker Base Cabinet B30". */
export const NAMED_COLOUR_TALKS = `
# two-tone from a magazine
quote: 4 W3036; 2 W1536; 3 B30; 1 SB36; 1 LS36
white on top, gray on the bottom | =0 B30; =0 SB36; =0 LS36; +3 B30_GS; +1 SB36_GS; +1 LS36_GS
actually swap it, gray on top and white below | =0 B30_GS; =0 SB36_GS; =0 LS36_GS; =3 B30; =1 SB36; =1 LS36; =0 W3036; =0 W1536; +4 W3036_GS; +2 W1536_GS
apply
add a gray w1536 | +1 W1536_GS
# he read "navy" somewhere
quote: 3 DB24; 2 B36; 2 W3630
can we see it in navy blue | =0 DB24; =0 B36; =0 W3630; +3 DB24_NS; +2 B36_NS; +2 W3630_NS
just the drawer bases navy | =0 B36_NS; =0 W3630_NS; =2 B36; =2 W3630
apply
one of the navy drawer bases back to white | =2 DB24_NS; +1 DB24
# saleswoman with three windows open
quote: 2 B30; 2 B18; 4 W3042; 2 TK8
change b30 + b18 to gray, tk8 too | =0 B30; =0 B18; =0 TK8; +2 B30_GS; +2 B18_GS; +2 TK8_GS
w3042 x2 gray x2 white | =2 W3042; +2 W3042_GS
apply
all 4 uppers gray | =0 W3042; =4 W3042_GS
# counter talk
quote: 1 SB33; 2 B24; 1 DB18; 3 W3030
the shaker gray instead of white for all of it | =0 SB33; =0 B24; =0 DB18; =0 W3030; +1 SB33_GS; +2 B24_GS; +1 DB18_GS; +3 W3030_GS
apply
his wife wants the uppers white again | =0 W3030_GS; +3 W3030
and another gray b24 next to the stove | +1 B24_GS
# replaces only what was damaged
quote: 6 W2436; 4 B24
one w2436 has to be navy instead of white | =5 W2436; +1 W2436_NS
two | =4 W2436; =2 W2436_NS
i also want a navy b24 | +1 B24_NS
# mother of the bride
quote: 1 V3021; 1 VSD1521; 1 SP2134.5
gray vanity please, and gray drawers next to it | =0 V3021; =0 VSD1521; +1 V3021_GS; +1 VSD1521_GS | =0 SP2134.5; +1 SP2134.5_GS
the skin panel has to match |
apply
could the vanity be 36 wide, still gray | =0 V3021_GS; +1 V3621_GS
# foreman reading off a wall
quote: 3 B36; 1 BBC42-18; 3 W3630; 1 WDC243012
corner ones gray, both | =0 BBC42-18; =0 WDC243012; +1 BBC42-18_GS; +1 WDC243012_GS
now the b36s, gray | =0 B36; +3 B36_GS
uppers same thing | =0 W3630; +3 W3630_GS
apply
one gray w3630 out, hood goes there | =2 W3630_GS
# dictated, no commas
quote: 2 PB245424; 2 PW243624; 4 B30
pantries go navy top and bottom the b thirties stay white | =0 PB245424; =0 PW243624; +2 PB245424_NS; +2 PW243624_NS
and crown for the pantries in navy two sticks | +2 CM4_NS
apply
one pantry less top and bottom | =1 PB245424_NS; =1 PW243624_NS
# an order that was entered twice over
quote: 2 B30; 2 B30_GS; 1 SB36; 1 SB36_GS
they only want the gray ones, the white was a mistake | =0 B30; =0 SB36
three b30 then, all gray | =3 B30_GS
# landlord
quote: 8 B30; 8 W3030; 4 SB30
unit 4 wants gray: two b30 two w3030 and one sink base | =6 B30; =6 W3030; =3 SB30; +2 B30_GS; +2 W3030_GS; +1 SB30_GS
apply
unit 3 as well | =4 B30; =4 W3030; =2 SB30; +2 B30_GS; +2 W3030_GS; +1 SB30_GS
ok everybody gets gray now | =0 B30; =0 W3030; =0 SB30; +4 B30_GS; +4 W3030_GS; +2 SB30_GS
# picky about trim
quote: 3 W3036; 3 B30; 3 CM4; 1 TK8; 2 BF3
gray bases, and toe kick and fillers to go with them | =0 B30; =0 TK8; =0 BF3; +3 B30_GS; +1 TK8_GS; +2 BF3_GS
no the toe kick stays white | =0 TK8_GS; =1 TK8
crown in gray just for contrast | =0 CM4; +3 CM4_GS
# thinks out loud
quote: 2 DB30; 1 SB36; 2 W3030; name Joan Beck
what would navy look like... no, gray. gray for the lowers | =0 DB30; =0 SB36; +2 DB30_GS; +1 SB36_GS
put the sink base back to white, it's hidden anyway | =0 SB36_GS; =1 SB36
apply
joan called. everything navy, final answer | =0 DB30_GS; =0 SB36; =0 W3030; +2 DB30_NS; +1 SB36_NS; +2 W3030_NS
# gets the names wrong
quote: 2 B24; 1 MDB30; 1 OVD3390
make it the dark blue | =0 B24; =0 MDB30; =0 OVD3390; +2 B24_NS; +1 MDB30_NS; +1 OVD3390_NS
oven cabinet in white, the rest's good | =0 OVD3390_NS; =1 OVD3390
apply
and a w3018 over the microwave in that same blue | +1 W3018_NS
# two customers at once
quote: 3 B30; 3 W3030; 1 SB36
she'd rather have gray | =0 B30; =0 W3030; =0 SB36; +3 B30_GS; +3 W3030_GS; +1 SB36_GS
gray b30s are 205 apiece | =3 B30_GS @205
apply
leave the gray but put one white b30 in for the pantry | +1 B30
# she has a sample door in her hand
quote: 4 W3036; 2 B36; 1 SB36
like this one here, the gray shaker, for the base cabinets | =0 B36; =0 SB36; +2 B36_GS; +1 SB36_GS
plus a gray sample door to take home | +1 SAMPLE DOOR_GS
wall cabinets to match the bases | =0 W3036; +4 W3036_GS
apply
you know what, navy sample door too | +1 SAMPLE DOOR_NS
# moves the colour around
quote: 2 B30_NS; 2 B24_NS; 4 W3030
trade places: uppers navy, bases white | =0 B30_NS; =0 B24_NS; =0 W3030; +2 B30; +2 B24; +4 W3030_NS
too dark up there. white there too | =0 W3030_NS; =4 W3030
b24 can stay navy | =0 B24; =2 B24_NS
apply
make one b30 navy to go between them | =1 B30; +1 B30_NS
# wants a price for each
quote: 2 DB18; 2 B18; 1 FSB36
farm sink in gray and one of the db18 in gray | =0 FSB36; =1 DB18; +1 FSB36_GS; +1 DB18_GS
other db18 too | =0 DB18; =2 DB18_GS
b18 gray, and throw in another | =0 B18; +3 B18_GS
`;

/**
 * Conversations in which the AI's answers leave out trim, or only remove the new color. After the second bar is what
 * the app has to add.
 */
export const LAZY_COLOUR_TALKS = `
# ordinary removals in a two-tone kitchen
quote: 3 B30; 2 B30_NS
take the white b30s off | =0 B30
take the navy b30s off as well | =0 B30_NS
# fewer of them
quote: 3 B30; 1 SB36; 2 B24
bases navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
make it 2 b30s | =2 B30_NS
one b24 has to go for the dishwasher | =1 B24_NS
remove the navy sink base | =0 SB36_NS
# they have their own
quote: 3 B30; 1 SB36; 2 TK8
bases navy | =0 B30; =0 SB36; +3 B30_NS; +1 SB36_NS | =0 TK8; +2 TK8_NS
never mind the sink base, they have one | =0 SB36_NS
# leaves one and drops the other
quote: 3 B30; 1 SB36; 2 B24
bases navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
leave the sink base as it was and take off the b24s | =0 SB36_NS; =0 B24_NS | =1 SB36
# another size, same color
quote: 3 B30; 1 SB36
bases navy | =0 B30; =0 SB36; +3 B30_NS; +1 SB36_NS
keep the sink base navy but 33 wide | =0 SB36_NS; +1 SB33_NS
# white again, and one more
quote: 3 B30; 1 SB36; 2 B24
bases navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
sink base white again and one more b24 | =0 SB36_NS; +1 B24_NS | =1 SB36
not the b30s | =0 B30_NS | =3 B30
# many ways to leave it
quote: 3 B30; 1 SB36; 2 B24; 1 DB18; 1 LS36; 1 B18GC
bases navy | =0 B30; =0 SB36; =0 B24; =0 DB18; =0 LS36; =0 B18GC; +3 B30_NS; +1 SB36_NS; +2 B24_NS; +1 DB18_NS; +1 LS36_NS; +1 B18GC_NS
skip the sink base, leave it white | =0 SB36_NS | =1 SB36
take the lazy susan out of it, that stays white | =0 LS36_NS | =1 LS36
cancel the change on the drawer base | =0 DB18_NS | =1 DB18
swap the trash base back | =0 B18GC_NS | =1 B18GC
she doesn't want the b24s navy | =0 B24_NS | =2 B24
# taller, and then not
quote: 4 W3030; 2 CM4
make the uppers 36 high in navy | =0 W3030; +4 W3036_NS | =0 CM4; +2 CM4_NS
leave the uppers as they were | =0 W3036_NS | =4 W3030; =0 CM4_NS; =2 CM4
# keeps its toe kick, in plain words
quote: 3 B30; 2 TK8; 1 BEP; 2 W3030; 1 CM4
lowers navy but not the toe kick | =0 B30; +3 B30_NS | =0 BEP; +1 BEP_NS
# doesn't touch it
quote: 3 B30; 2 TK8
lowers navy, don't change the toe kick | =0 B30; +3 B30_NS
# contrast
quote: 3 B30; 2 TK8
lowers navy with white toe kick | =0 B30; +3 B30_NS
# none in navy
quote: 3 B30; 2 TK8
lowers navy, no navy toe kick | =0 B30; +3 B30_NS
# leaves the trim alone
quote: 3 W3030; 2 CM4; 1 WF3 30
uppers navy, don't touch the trim | =0 W3030; +3 W3030_NS
# said once
quote: 3 B30; 1 SB36; 2 TK8
b30s gray, the toe kick stays white | =0 B30; +3 B30_GS
sink base gray too | =0 SB36; +1 SB36_GS
# only one after all
quote: 3 B30; 1 SB36; 2 TK8; 1 BEP
bases navy | =0 B30; =0 SB36; +3 B30_NS; +1 SB36_NS | =0 TK8; =0 BEP; +2 TK8_NS; +1 BEP_NS
no, only the sink base navy | =0 B30_NS; =3 B30 | =0 TK8_NS; =0 BEP_NS; =2 TK8; =1 BEP
# an island with its own
quote: 4 B24; 3 TK8; 2 DB30_NS; 1 TK8_NS
perimeter navy too | =0 B24; +4 B24_NS | =0 TK8; +3 TK8_NS
never mind, leave it the way it was | =0 B24_NS; =4 B24 | =3 TK8; =1 TK8_NS
# other trim stays
quote: 3 B30; 2 TK8; 2 W3030; 1 CM4
lowers navy, crown molding stays | =0 B30; +3 B30_NS | =0 TK8; +2 TK8_NS
# to match
quote: 3 B30; 2 TK8
lowers navy, keep the toe kick the same color as the bases | =0 B30; +3 B30_NS | =0 TK8; +2 TK8_NS
# no white at all
quote: 3 B30; 2 TK8
lowers navy, no white toe kick please | =0 B30; +3 B30_NS | =0 TK8; +2 TK8_NS
# doors on the ends
quote: 3 W3030; 1 DP1230; 1 WEP1230; 2 CM4; 3 B30
uppers navy | =0 W3030; +3 W3030_NS | =0 DP1230; =0 WEP1230; =0 CM4; +1 DP1230_NS; +1 WEP1230_NS; +2 CM4_NS
# size and color in one breath
quote: 4 W3030; 1 SB36; 1 V3021; 2 B30; 2 CM4
uppers 36 high and gray | =0 W3030; +4 W3036_GS | =0 CM4; +2 CM4_GS
sink base 33 in gray | =0 SB36; +1 SB33_GS
36 inch vanity in navy | =0 V3021; +1 V3621_NS
# a smaller count
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
2 navy b30s | =2 B30_NS
# a smaller count
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
we need 2 navy b30s, not 3 | =2 B30_NS
# another one in its place
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
sink base white and 33 wide | =0 SB36_NS; +1 SB33
# another one in its place
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
one of the navy b30s should be a db30 | =2 B30_NS; +1 DB30_NS
# another one in its place
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
b24s white with drawers | =0 B24_NS; +2 DB24
# leaves it off
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
leave the sink base off | =0 SB36_NS
# leaves it off
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
they don't need the sink base, leave it off | =0 SB36_NS
# leaves it off
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
take the sink base off, then it's fine | =0 SB36_NS
# leaves it off
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
no sink base, the rest is fine as it is | =0 SB36_NS
# leaves it off
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
take the b24s off and leave the others as they are | =0 B24_NS
# has one already
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
he'll keep his old sink base | =0 SB36_NS
# has one already
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
she already has a white sink base, drop ours | =0 SB36_NS
# has one already
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
# has one already
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
the navy sink base is too expensive | =0 SB36_NS
# not the others
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
just the b30s navy | =0 SB36_NS; =0 B24_NS | =1 SB36; =2 B24
# hates it
quote: 3 B30; 1 SB36; 2 B24
lowers navy | =0 B30; =0 SB36; =0 B24; +3 B30_NS; +1 SB36_NS; +2 B24_NS
she hates the navy, all white again | =0 SB36_NS; =0 B24_NS; =0 B30_NS | =1 SB36; =2 B24; =3 B30
# the rest stays
quote: 3 B30; 2 TK8; 1 BEP; 3 W3030; 2 CM4
b30s navy, everything else stays white | =0 B30; +3 B30_NS
# the rest stays
quote: 3 B30; 2 TK8; 1 BEP; 3 W3030; 2 CM4
b30s navy, don't change anything else | =0 B30; +3 B30_NS
# the rest stays
quote: 3 B30; 2 TK8; 1 BEP; 3 W3030; 2 CM4
b30s navy, rest stays as is | =0 B30; +3 B30_NS
# the rest stays
quote: 3 B30; 2 TK8; 1 BEP; 3 W3030; 2 CM4
lowers navy, nothing else | =0 B30; +3 B30_NS
# the rest stays
quote: 3 B30; 2 TK8; 1 BEP; 3 W3030; 2 CM4
lowers navy, toe kick and end panel white | =0 B30; +3 B30_NS
# the rest stays
quote: 3 B30; 2 TK8; 1 BEP; 3 W3030; 2 CM4
cabinets below navy, toe kick and end panel stay white | =0 B30; +3 B30_NS
# the rest stays
quote: 3 B30; 2 TK8; 1 BEP; 3 W3030; 2 CM4
lowers navy, toe kick stays white, end panel too | =0 B30; +3 B30_NS
# white as well
quote: 3 B30; 2 TK8
lowers navy, the toe kick stays white as well | =0 B30; +3 B30_NS
# an island, then a wall
quote: 2 B30; 2 TK8; 1 BEP
b30s navy for the island | =0 B30; +2 B30_NS | =0 TK8; =0 BEP; +2 TK8_NS; +1 BEP_NS
and 3 b24s and a sink base in white for the wall | +3 B24; +1 SB36
# step by step
quote: 3 B30; 3 B24; 2 TK8
b30s navy, the toe kick stays white | =0 B30; +3 B30_NS
all three b24s as well | =0 B24; +3 B24_NS
# the answer forgets the old trim
quote: 3 B30; 2 TK8; 1 BF3
everything navy | =0 B30; +3 B30_NS; +2 TK8_NS | =0 TK8; =0 BF3; +1 BF3_NS
# a count is no color
quote: 3 B30; 2 TK8
2 toe kicks aren't enough, one more | +1 TK8
lowers navy | =0 B30; +3 B30_NS | =0 TK8; +3 TK8_NS
# a bath beside the kitchen
quote: 3 B30; 2 TK8; 1 V3021_NS; 1 TK8_NS
the vanity in gray | =0 V3021_NS; +1 V3021_GS | =0 TK8_NS; +1 TK8_GS
`;
