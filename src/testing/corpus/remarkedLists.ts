/**
 * Lists in the format of `PASTED_LISTS`, in which a remark decides whether a cabinet is ordered. Half of the rows order
 * nothing, or need a question.
 */
export const REMARKED_LISTS = `
# contractor, texting from a parking lot
2 B30 flanking the range → 2 B30
1 SB36 old one is rotted clean through → 1 SB36
1 DB18 buddy gave me his, never used → -
W3018 never came off the wall, looks fine → -
3 W1230 tight to the ceiling → 3 W1230
1 LS36 clients wife vetoed it → -
4 TK8 floors are wavy as hell → 4 TK8

# homeowner, long e-mail broken into lines
1 FSB36 we fell in love with the apron sink → 1 FSB36
1 DB30 for pots, my back can't do doors anymore → 1 DB30
1 PB245424 depends what the bank says on friday → ?
2 W2436 hung by my dad in 2019 and still perfect → -
1 W3624 over the fridge, which is not moving → 1 W3624
1 WRC3018 my husband laughed at me for that one, so no → -
1 B09POUT for my many many spices → 1 B09POUT
2 W1536 or is one enough? → ?

# property manager, one unit
1 SB30 tenant flooded the last one → 1 SB30
2 B15 pulled two out of unit 4 before demo, using those → -
1 W3015 over the range, unit 6 → 1 W3015
1 B24 the super found it in the boiler room, like new → -
2 W2430 same as we did in 5 → 2 W2430
1 V2418 owner is buying the bath stuff himself → -

# kitchen designer, notes to a plan
1 BBC42-18 blind to the left → 1 BBC42-18
1 W2742 client wavering between this and open shelves → ?
2 WG1542 drawn in for the rendering only → -
1 DB36 under the cooktop → 1 DB36
1 B12 struck from the plan in rev C → -
2 W1842 either side of the window → 2 W1842
1 WEP1242 exposed end by the door → 1 WEP1242
1 MDB30 she might put the microwave on the counter after all → ?

# house flipper
B36 just needs to survive the open house → 1 B36
1 B18 craigslist, 20 bucks, done → -
2 W3030 buyers love storage → 2 W3030
W1530 x2 wont fit with the new window, forget em → -
1 SB33 not the farm sink kind → 1 SB33
1 OVD3384 lol not in this zip code → -
1 W3012 above the stove, no microwave there → 1 W3012

# installer on site
1 BF3 on the wall side → 1 BF3
2 BF6 cut mine from scrap, all good → -
1 W2136 next to the door casing → 1 W2136
1 B21 showed up monday with the rest → -
3 TK8 the last crew forgot these → 3 TK8
1 DB15 screwed down and leveled as of this morning → -
2 SM8 gaps are ugly → 2 SM8

# retired couple, he types
1 LS33 so Helen doesn't have to kneel → 1 LS33
1 B27 our son is building that one himself → -
2 ROLL-OUT24 don't those come with the base anyway? → ?
1 W2730 for the good china → 1 W2730
1 W3330 Helen says yes, I say no → ?
1 B18GC no more trash under the sink → 1 B18GC

# builder of spec houses
2 DB24 island, back side → 2 DB24
1 SB36 island too, facing the window → 1 SB36
2 W3642 belongs to lot 12, separate order → -
6 W1242 did i count right? feels like 1 too many → ?
1 PW244224 right of the fridge → 1 PW244224
1 B33 out, going 36 wide instead, next line → -
1 B36 thats the one → 1 B36
1 FRIDGE PANEL 3096 fridge looks naked otherwise → 1 FRIDGE PANEL 3096

# landlord, thumbs only
b30 tenant kicked the door in → 1 B30
w2430 x2 holding up ok, leave em → -
sb30 cause the one in there smells like cat → 1 SB30
b15 nah → -
w3018 top of the fridge → 1 W3018

# young couple, first house
1 B24 right of the dishwasher → 1 B24
1 B12POUT if our tax refund shows up → ?
2 W1830 we painted that wall already so careful lol → 2 W1830
1 W2418 the ikea one fits there, weird but ok → -
1 GH30 for grandmas wine glasses → 1 GH30
1 DB21 cant afford it this year → -

# designer, revised schedule
2 DP2434.5 island ends → 2 DP2434.5
1 W362424 fridge isn't picked, so width could change → ?
3 W1236 left run → 3 W1236
2 WG1836 Mrs. Alder went back to solid doors there → -
1 WDC243612 the corner by the pantry door → 1 WDC243612
1 LS36 superseded by the blind corner → -
1 BBC36-12 takes the place of the susan → 1 BBC36-12
1 DB12 dashed on the drawing = future → -

# church volunteer
4 B36 for the fellowship hall → 4 B36
2 SB36 one per sink → 2 SB36
2 W3636 donated by the Hendersons, God bless them → -
1 B18 the committee votes on it sunday → ?
6 TK8 brother Paul will cut them → 6 TK8
1 PB185424 pastor wants a coat rack in that spot instead → -

# man with a mobile home
1 b09 skinny gap by the stove → 1 B09
1 b12 measured again, no room → -
1 sb30 bigger wont go thru the door → 1 SB30
2 w1230 ceilings is low → 2 W1230
1 w3012 do i even need that with a hood → ?
1 w1530 holes in the wall line up with the old one → 1 W1530

# assistant at a general contractor's
2 V3021 hall bath and guest bath → 2 V3021
1 V3621 cancelled by the homeowner this morning → -
1 VSD1221 between the two sinks → 1 VSD1221
1 VSD4821 went out on last week's PO → -
1 V2421 powder room, Joe has to confirm the size → ?
1 SP2134.5 vanity side that shows → 1 SP2134.5

# handyman
1 B21 between stove and wall → 1 B21
1 W2130 right above it → 1 W2130
1 B18 fixed the old one with glue and a clamp → -
2 DB18 customer is just curious what they'd cost → ?
1 TOUCHUP KIT i always ding something → 1 TOUCHUP KIT
3 SHOE lumberyard across the street has it cheaper → -

# interior designer, condo
2 W1542 flank the hood → 2 W1542
1 WBC2742 I talked her out of it → -
1 WEOS42 end by the balcony → 1 WEOS42
2 BES09 only if they don't do the waterfall edge → ?
1 DB30 no doors down there, she hates bending → 1 DB30
1 B30 turned into a drawer base, see above → -

# bakery owner, back room
3 B36 mixer sits on top → 3 B36
1 SB36 health inspector wants a second sink → 1 SB36
2 W3636 same inspector says nothing can hang over the oven, so those are dead → -
4 W2430 or 3, my guy will measure → ?
1 DB24 under the register → 1 DB24
1 B27 i'd trip over it every day, no thanks → -

# homeowner, talking into the phone
one B30 um no wait that's where the dishwasher goes → -
one B24 next to the dishwasher → 1 B24
two W1836 above those → 2 W1836
one LS36 my sister swears by hers → 1 LS36
one DB15 actually never mind → -
one B12 I keep going back and forth on that → ?

# trim carpenter
5 TK8 thats with a spare → 5 TK8
2 CM4 we mill our own crown → -
2 WF3 42 scribed to the stone → 2 WF3 42
1 SKIN PANEL 3696 back of island → 1 SKIN PANEL 3696
2 BF3 extras from your last shipment will do → -
1 OCM8 island corner → 1 OCM8

# airbnb host
1 B24 coffee station → 1 B24
1 W2430 over the coffee station, guests steal mugs → 1 W2430
1 SB33 plumber says the current one has years left in it → -
1 DB18 nobody ever finds the forks → 1 DB18
1 B15 was for the old layout → -
1 W1530 previous owner left one in the attic, i'll hang that → -
1 W3024 when the summer guests are gone → -

# father, for his daughter's house
1 SB36 her mother insists on a big sink → 1 SB36
2 B18 wedding gift from grandma, sitting in boxes in the hall → -
1 DB24 she cooks a lot → 1 DB24
1 W3036 she'd like it, I'm not so sure I'm paying for it → ?
2 W1536 not too high, she's short → 2 W1536
1 B21 she told you on the phone to leave that out → -

# contractor, change order
1 B15 end of the run → 1 B15
1 B18 went back to your warehouse tuesday, waiting on the credit → -
2 W1530 inspector made us move the vent → 2 W1530
1 DB36 architects idea, owner killed it → -
1 SB36 plumbing is roughed in for it → 1 SB36
1 W3015 could end up being a chimney hood there → ?

# very short texter
2 b24 asap → 2 B24
1 b30 no → -
1 ls36 tight but fits → 1 LS36
2 w1230 some other time → -
1 sb36 will know tmrw → ?
3 tk8 pls → 3 TK8
1 w2430 good as is → -
1 db18 ty → 1 DB18

# homeowner, reply to the first quote
1 B18 forgot this in my first list, sorry → 1 B18
1 B24 i counted that one twice → -
2 W1230 don't let my husband talk you out of these → 2 W1230
1 WMC2730 we bought a countertop microwave last night → -
1 SB33 keeping the sink, just not what's under it → 1 SB33
1 LS36 she'll get back to you about the corner → ?
1 W3030 the one there now fell off the wall!! → 1 W3030
2 CM2 ceiling is too crooked for crown → -

# remodeler, between two jobs
2 B21 where the radiator used to be → 2 B21
1 W2736 that wall is coming down → -
1 DB24 inspector already signed off on the outlet behind it → 1 DB24
1 V3021 wrong house sorry → -
3 W1236 sink wall → 3 W1236
1 B30 the missing box turned up behind the drywall → -
1 W3021 if the beam allows → ?

# grandmother, writes politely
1 DB18 I have never had a proper junk drawer → 1 DB18
1 B09 the broom can stand there instead, dear → -
1 W2430 for my teapots → 1 W2430
1 LS33 my nephew Ray is bringing me his on sunday → -
1 W1536 I suppose I could live without it → ?
1 SB30 the drip has ruined mine → 1 SB30
2 W0936 much too narrow to be of any use to me → -

# carpenter, english is his second language
2 B24 for left and right of oven → 2 B24
1 B15 no necesito → -
1 W3018 up of the fridge → 1 W3018
1 DB30 boss of the house say too much money → -
1 SB36 very important, first this → 1 SB36
2 W1530 I make myself from plywood → -
4 TK8 is for all kitchen → 4 TK8

# duplex owner
1 SB36 my side → 1 SB36
2 W2436 thats my neighbors half, he deals with it → -
1 B36 my side, under the window → 1 B36
1 B12 swallowed by the bigger pantry → -
1 PB245424 this is the bigger pantry → 1 PB245424
1 DB15 upstairs kitchenette, no permit for that yet → ?
1 W3624 both fridges are the same size so this works → 1 W3624

# bargain hunter
1 B30 used ones were all junk → 1 B30
1 DB21 habitat restore had one for 35 bucks, sold! → -
2 W1830 not from you, no offense → -
1 W3330 unless that pushes me over 4 grand → ?
1 SB30 cheapest sink base you got right? good → 1 SB30
1 PW243024 dream on → -
2 ROLL-OUT30 talk me into it → ?
1 B15 yes ok → 1 B15

# general contractor, notes from a walk-through
3 B24 long wall → 3 B24
1 B21 wine cooler goes in that opening now → -
1 W2130 just refacing the doors on this → -
1 BBC42-18 dead corner, best we can do → 1 BBC42-18
2 W3642 HOA meeting is on the 14th, then we know → ?
1 SB36 existing drain is centered, perfect → 1 SB36
8 LRM8 under cabinet lights got axed → -
1 MDB30 electrician can't get power there so thats that → -

# new mom, typing with one hand
1 b18gc diapers.. → 1 B18GC
1 db27 not before the baby sleeps thru the night lol → -
2 w1536 bottles n stuff → 2 W1536
1 b24 my mom thinks so but idk → ?
1 ls36 gate for the stairs is taking that corner → -
1 w3036 above the changing table, dont judge → 1 W3036

# architect's office
2 W2742 north elevation → 2 W2742
1 WBC2736 omitted per client meeting → -
1 DB36 north elevation, centered on range → 1 DB36
1 IEB-3 island is history → -
1 FSB36 assuming the structural guy is fine with the weight → ?
2 WG1842 by others → -
1 PW184224 full height at fridge → 1 PW184224
1 BEP return at dishwasher → 1 BEP

# man whose wife decides
1 DB24 she said yes to this → 1 DB24
1 DB12 she said absolutely not → -
1 B33 she hasnt seen this one yet → ?
2 W1236 she wants these more than me → 2 W1236
1 WRC3018 apparently we are quitting wine → -
1 W3015 i get ONE cabinet for my whisky → 1 W3015
1 WDC243012 she has opinions about corner cabinets. bad ones → -

# installer, checking off what he needs
1 BF6 by the fridge → 1 BF6
4 WF3 30 plenty of those rattling around the shop → -
1 W3612 over the fridge, only 12 inches to the soffit → 1 W3612
1 TOUCHUP KIT still half full from the last job → -
1 SP2434.5 dishwasher end → 1 SP2434.5
3 W1830 my drawing says 2, the homeowners says 3 → ?
2 TK8 dog chewed the old ones → 2 TK8
1 B21 thats a typo → -

# restaurant manager
2 SB36 one for hands one for dishes → 2 SB36
1 PB185424 corporate is sending theirs → -
3 W3630 plates, glasses, more plates → 3 W3630
1 DB30 chef wants it, owner doesnt → ?
2 B27 pastry girl quit, so no pastry corner → -
1 B36 by the back door → 1 B36
1 W2418 above the ice machine → 1 W2418

# son writing for his dad
1 B24 dads coffee maker goes on this → 1 B24
1 B18 he dug his old one out of the barn and is very proud → -
1 W2430 he cant reach higher than 30 → 1 W2430
1 W1230 he says what for → -
1 SB33 he can't remember if the sink is 30 or 33 → ?
1 DB18 for his pills and batteries → 1 DB18
1 OVD3390 hes 84 and eats toast → -

# bathroom remodel, homeowner
1 V3621 without a top, we have one → 1 V3621
1 V2418 going with a pedestal sink in there → -
1 VSD1521 towels → 1 VSD1521
1 VSD3621L or do I need the R? → ?
1 VSD1821 blocks the door, found out the hard way → -
1 W2430 over the toilet → 1 W2430
1 VSD2121 the contractor threw one in for free → -

# real estate agent, staging a kitchen
2 B30 photos are on thursday → 2 B30
1 B24 the stager lends us an island for that → -
1 W3036 buyers look up first → 1 W3036
1 DB18 seller would rather drop the price than pay for it → -
1 SB36 the current one scares people → 1 SB36
2 W1230 let me run it by the seller → ?
1 W2136 nobody will notice if its missing, cut it → -

# kitchen designer, phone notes cleaned up
1 B15 left of range → 1 B15
1 B15 right of range → 1 B15
1 B09POUT range got wider and ate that → -
2 W1542 hood wall → 2 W1542
1 WDCG2442 I'd push for it, they're lukewarm → ?
1 DP1242 leaving that side plain → -
1 LS36 he cooks, he wants it → 1 LS36
1 FD36 they prefer the legroom → -

# cabin owner up north
1 B36 mice got into the last one → 1 B36
1 W3024 moose head hangs there and it's staying → -
2 W2430 has to fit in a canoe haha → 2 W2430
1 DB15 after the snow melts → -
1 SB30 pump handle fits next to it → 1 SB30
1 B12 if the road is open and you got room for it → ?
1 PB185424 bears. trust me, no food storage up there → -

# contractor, second thoughts at night
1 B24 solid, need it → 1 B24
1 DB24 on second thought nope → -
2 W1836 these i am sure about → 2 W1836
1 W1236 woke up at 3am wondering if thats too deep in the doorway → ?
1 SB36 customer cried when she saw the old one → 1 SB36
1 B33 we'd never get the oven door open → -
5 TK8 or whatever is normal for an L shape → ?

# office manager, break room
2 B24 copier sits between them → 2 B24
1 SB30 building maintenance supplies that → -
2 W2430 mugs → 2 W2430
1 B18GC recycling, people never use it but still → 1 B18GC
1 DB15 accounting said try again in january → -
1 W3018 over the microwave → 1 W3018
1 W1530 Karen from HR took one home?? dont ask, we need it → 1 W1530
2 W3030 got outvoted, its going to be a whiteboard → -

# teacher, small kitchen
1 B21 that's all the room I have → 1 B21
1 B12 well, it turns out 10 inches is not 12 → -
1 W2130 same width as below → 1 W2130
1 W1230 would be so nice to have... → ?
1 SB30 no garbage disposal → 1 SB30
2 BDFF30-W a student's father is making me shelves → -
1 SAMPLE DOOR got it thursday, love the color → -

# house flipper, angry
1 B30 my guy drove a screw through the last one → 1 B30
1 W2436 fired the guy who wanted that → -
1 SB36 leaking everywhere, hurry → 1 SB36
2 DB18 at those prices?? hell no → -
1 W3012 i dont care what hinge → 1 W3012
1 LS33 gonna drywall over that corner → -
3 W1530 isnt that one too many → ?
1 B27 thing got stolen off the porch, send another, ill pay → 1 B27

# widower, new apartment
1 B24 for one person this will do → 1 B24
1 W3036 taking hers with me from the house → -
1 DB15 one drawer for the good silver → 1 DB15
1 W2430 my daughter insists → 1 W2430
1 LS36 I wouldn't know what to put in it → -
1 B18 two of everything is silly now, cross it off → -
1 SB30 the landlord allows it → 1 SB30
1 W1530 maybe, ask my daughter → ?
`;
