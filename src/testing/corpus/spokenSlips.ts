/**
 * Requests in the format of `spokenRequests.ts`, with AI mistakes that are hard to detect. Many aren't detected, but
 * the user sees them in the draft.
 */
export const SPOKEN_SLIPS = `
2 B30; 1 SB36; 1 LS36 | she's asking if the lazy susan could still come off later if her mother hates it, i said sure, any time before we order | - | =0 LS36
3 W3030; 2 W3630 | lose one of the 36 uppers | =1 W3630 | =0 W3630
1 B18GC; 1 B18; 4 B24 | she wont need the trash pullout shes got a bin already | =0 B18GC | =0 B18
1 FSB36; 2 DB24 | they're ripping out the old farm sink monday, throw in one more 24 drawer base while we're at it | +1 DB24 | +1 DB24; =0 FSB36
1 OVD3390; 1 FRIDGE PANEL 3096; 2 PB245424 | double oven cab is out of stock till february, she's ok waiting, oh and three of the pantry bases not two | =3 PB245424 | =3 PB245424; =0 OVD3390
2 B15; 1 B21; 1 BF3 | no no not the filler, the filler's fine, it's the 15s that have to go | =0 B15 | =0 B15; =0 BF3
4 W3042; 1 WDC244212; 2 WF3 42 | could they do without the corner upper or would that look dumb | - | =0 WDC244212
1 VSD4821; 1 V2421 | so in the end it's one vanity, the 48 | =0 V2421 | =0 VSD4821
5 B24; 1 SB33 | just three 24s not five | =3 B24 | =3 B24; =0 SB33
1 CM4; 6 W3036; 1 LRM8 | crown no, light rail yes | =0 CM4 | =0 LRM8
2 DB18; 2 DB36; 1 MDB30 | swap the microwave drawer for a third 36 drawer base | =0 MDB30; +1 DB36 | =0 DB36; +1 MDB30
1 BBC42-18; 3 B30; 1 W2730 | ok up top we need a blind corner too 27 by 30 and the regular 27 just slides over next to it | +1 WBC2730 | +1 WBC2730; =0 W2730
2 WG1530; 4 W1530 | dont those glass doors look a bit off to you in the picture? like crooked | - | =0 WG1530
1 TK8; 1 SHOE; 8 B30 | can the warehouse cut the toe kick for them or is that on the installer | - | =0 TK8
2 ROLL-OUT30; 2 B30; 1 ROLL-OUT24; 1 B24 | pull the trays out of the 30s, he'd rather have plain shelves in there | =0 ROLL-OUT30 | =0 ROLL-OUT30; =0 B30
1 PW243624; 1 PB245424; 3 W3636 | ok i take back what i said about dropping the pantry, she found the room for it | - | =0 PW243624; =0 PB245424
3 WF3 30; 2 BF3; 1 BF6 | minus one wall filler | =2 WF3 30 | =0 WF3 30
1 SBA42; 2 B36; 2 B33 | husband wants the diagonal sink gone, wife wants it. guess who won. her | - | =0 SBA42
1 SB30; 1 B30; 1 DB30 | of the three 30s the sink and the drawers stay, other one out | =0 B30 | =0 SB30; =0 DB30
1 WRC3018; 1 GH30; 2 W3018 | forget the stemware thing and the wine rack too um hang on no he's shaking his head leave the wine rack | =0 GH30 | =0 GH30; =0 WRC3018
1 IEB-3; 3 B27; 2 BEP | island's gonna be 27s the whole way so 5 of them not 3, and forget the stools for now thats a next year thing | =5 B27 | =5 B27; =0 IEB-3
1 SAMPLE DOOR; 12 W3030 | he's taking the sample door home with him today, and two more of the 30 30s over the bar | +2 W3030 | +2 W3030; =0 SAMPLE DOOR
1 PAINT; 1 TOUCHUP KIT; 9 B24 | skip paint theyll want the touch up tho | =0 PAINT | =0 PAINT; =0 TOUCHUP KIT
2 BEFF36-W; 1 BDFF30-W | can you take off the 36 shelv... wait let me ask him. ok he says dont touch anything | - | =0 BEFF36-W
1 LS33; 2 B18; 1 W2430 | so instead of next to the stove those 18s are going by the window which leaves a 12 inch hole by the stove so stick a b12 in there | +1 B12 | +1 B12; =0 B18
3 W1242; 1 WEC1242; 1 WEOS42 | which one's the open end shelf again, the eos? get rid of that, not the one with a door | =0 WEOS42 | =0 WEC1242
1 SP2496; 1 SKIN PANEL 3696; 1 SIDE PANEL 3696 | theres two of those giant 36 panels on here, drop the skin one | =0 SKIN PANEL 3696 | =0 SIDE PANEL 3696
2 FP24-3; 1 HDP-1.5; 4 B30 | says she could live without the fluted things if she had to but she'd really rather not | - | =0 FP24-3
10 W3030; 2 W3012; 1 W3615 | over the fridge it's a 36 12 not a 36 15, my bad | =0 W3615; +1 W3612 | =0 W3012; +1 W3612
2 B09; 1 B09POUT; 1 B12 | one less of the nines, and i dont mean the spice one | =1 B09 | =0 B09POUT
1 BEA12; 4 B21 | that angled end one goes out past the counter like an inch, normal? | - | =0 BEA12
3 DB15; 1 SB36; 2 W3624 | make the 15 drawer bases two, scratch that, four | =4 DB15 | =0 DB15
1 B30; 1 B33; 1 B36; 1 SB33 | the 33 can go. plain one obviously, they still need somewhere to wash dishes | =0 B33 | =0 SB33
1 V2418; 1 VSD1521; 5 B24; 1 SB36 | bathroom's on hold till next year so for today it's only the kitchen | =0 V2418; =0 VSD1521 | =0 V2418; =0 VSD1521; =0 SB36
1 TKS; 2 TKS-R; 1 BDFF30-O | what about returns? like if he opens a box and doesnt like it | - | =0 TKS-R
2 B36; 1 SB36 | home depot has a 36 base for 450 he tells me | - | =2 B36 @450
3 B30; 1 DB30 | drawer base at 310 please | =1 DB30 @310 | =3 B30 @310
- | ok its an L so blind corner 42 then b30 b30 and the sink 36 on the long side, short side a susan, no cant have both corners forget the susan, just a db18, and the drawers are 240 | +1 BBC42-18; +2 B30; +1 SB36; +1 DB18 @240 | +1 BBC42-18; +2 B30 @240; +1 SB36; +1 DB18 @240
4 W3030; 2 B30 | i remember her sister's whole row of uppers came to 800, that was years ago | - | =4 W3030 @200
1 LS36; 3 B24 | she just dropped 600 on a faucet, can you believe, and now she wants a second susan same as the first | +1 LS36 | =2 LS36 @600
1 OVD3396 | the ovens cost him 2400 so he really really wants them to fit, its the 96 tall one we have down yes? | - | =1 OVD3396 @2400
5 B24; 2 W2436 | is 150 about right for a 24 base or am i thinking of the old price list | - | =5 B24 @150
- | gimme a fridge panel and two wall fillers three by ninety six | +1 FRIDGE PANEL 3096; +2 WF3 96 | +1 FRIDGE PANEL 3096; +2 WF3 96 @96
2 VSD2121 | i wanna give her the price mrs okafor got on those vanity drawers but i have to dig it out first, leave it till i do | - | =2 VSD2121 @275
6 B18; 6 W1830 | the 18 uppers are 95 a piece, the bases i gotta look up | =6 W1830 @95 | =6 W1830 @95; =6 B18 @95
1 PB185424; 2 PB245424 | pantry, the skinny one, 640 | =1 PB185424 @640 | =2 PB245424 @640
- | two 36 drawer bases, i told him 520 for the pair | +2 DB36 @260 | +2 DB36 @520
1 FSB36 | guy from apartment 340 is back, needs one more farm sink base | +1 FSB36 | =2 FSB36 @340
3 W2730; 1 WBC2730 | nothing settled on the 27 uppers yet, he says 110 i say 130, we'll talk after lunch | - | =3 W2730 @110
1 BDFF30-B; 2 BEFF42-B | turns out theres 60 bucks left in her budget so one more of the 30 shelf | +1 BDFF30-B | =2 BDFF30-B @60
2 B33; 1 SB33 | b33 at 199, nope sorry, 189 | =2 B33 @189 | =2 B33 @189; =1 SB33 @199
2 ROLL-OUT27; 4 B27 | trays for the 27s, two more | +2 ROLL-OUT27 | =4 ROLL-OUT27 @27
12 W3042 | whole thing has to stay under 3600 or his wife kills him | - | =12 W3042 @300
1 WDC243612; 1 WDCG2436 | glass door for that corner is 88. the box itself stays at list | =1 WDCG2436 @88 | =1 WDC243612 @88
3 DB24; 1 SB36 | she's putting 500 down today for the drawer bases and the rest when they come in | - | =3 DB24 @500
- | b12 b15 b18 one each 140 for the middle one | +1 B12; +1 B15 @140; +1 B18 | +1 B12 @140; +1 B15 @140; +1 B18 @140
1 MDB30; 1 B30 | his microwave's an smd 2470, the drawer kind, that goes in the cabinet we already got on here right? and he wants the 30 base to be all drawers | =0 B30; +1 DB30 | =0 B30; +1 DB30; =1 MDB30 @2470
4 W1236; 2 WG1236 | glass doors 70 each and make it 4 of those | =4 WG1236 @70 | =4 W1236 @70
- | the 33 susan and a nine inch spice pullout, it was quote 1180 back in spring if that helps | +1 LS33; +1 B09POUT | +1 LS33 @1180; +1 B09POUT
5 W3636; 2 SBM2 | customer read somewhere base molding should be 9 dollars. on the internet. in ohio. whatever | - | =2 SBM2 @9
3 BEP; 1 SB36 | end panels 65 like always and then one more sink base same size | =3 BEP @65; +1 SB36 | =3 BEP @65; =2 SB36 @65
1 V3021; 1 V3621 | so theres a 30 and a 36 vanity and the 36 i can do for three ten | =1 V3621 @310 | =1 V3021 @310
8 B30; 3 W3018 | will those little 30 18 uppers hold 250 pounds? he's got cast iron everything | - | =3 W3018 @250
2 PW184224 | delivery 180 and one more of those pantry uppers | +1 PW184224; delivery 180 | =3 PW184224 @180; delivery 180
1 GH30; 1 WRC3018 | wine rack i wanted to do at 145 but the boss just said no way, stays at list | - | =1 WRC3018 @145
- | forty two inch high uppers two 30s and a 24 the 24 is one sixty five | +2 W3042; +1 W2442 @165 | +2 W3042 @165; +1 W2442 @165
2 FD30 | knee drawers, we have her at 30 inches, correct? ok good | - | =2 FD30 @30
3 B36; 2 W3636 | the 36 bases go on sale in march for 199 but they cant wait, kitchens torn out already, theyre doing dishes in the tub. which reminds me he needs one more 36, sink base | +1 SB36 | =3 B36 @199; +1 SB36
10 W3030; 10 B30 | uppers one ten each, dont touch the bases i priced those | =10 W3030 @110 | =10 W3030 @110; =10 B30 @110
1 SBA36; 2 B24 | plumber wants 400 just to hook up that corner sink, highway robbery, so she's dropping one of the 24s to make up for it | =1 B24 | =1 B24; =1 SBA36 @400
- | whats the farm sink base over the regular 36, 120 more? ok whatever she wants the farm one | +1 FSB36 | +1 FSB36 @120
2 DB18 | two more of the 18 drawers. he's paying the whole thing in two checks, 350 and 350 | +2 DB18 | =4 DB18 @350
6 B24; 1 SB33 | he's coming with his own trailer, saves himself the 120 | - | delivery 120
4 W3030 | had to tell her we don't do ten percent off on four cabinets | - | discount 10%
3 B30; discount 10% | now he wants another 5 on top of the ten. no way. one more b30 though | +1 B30 | +1 B30; discount 15%
- | 2 sb36 and 3 b24 all assembled | +2 SB36; +3 B24; assembled | +2 SB36; +3 B24; assembled; assembly fee 200
8 B30; delivery 90 | does the 90 cover going up the stairs or is that like another 50? | - | delivery 140
2 DB36; 1 SB33 | contractor thinks hes tax exempt but has no certificate on him, so we charge it till i see paper | - | tax exempt
5 W3636 | what is it in massachusetts, six and a quarter? shes from new hampshire she's just curious what people pay down there | - | tax 6.25%
1 FSB36; discount $50 | the 50 off stays like it is, put delivery on, 75 | delivery 75 | delivery 75; no discount
4 B18; 4 W1830 | his sister in law used to work here, does that get him anything? i'll find out monday, dont do anything yet | - | discount 10%
10 W3042; assembly fee 250; delivery 110 | kill the assembly charge, we're still trucking it over to them | assembly fee 0 | assembly fee 0; delivery 0
- | three 24 drawer bases, and he'd love them delivered by friday, no clue yet what the truck costs | +3 DB24 | +3 DB24; delivery 100
2 LS36 | i always say ten percent of people regret the susan and the other ninety cant live without | - | discount 10%
1 OVD3384; 6 B30 | wants half off because his mother might do her kitchen here too. i laughed. he laughed. anyway two of those 30s should be 27s | =4 B30; +2 B27 | =4 B30; +2 B27; discount 50%
3 V2421 | told them restocking is 15 percent if one of the vanities comes back. they want one extra anyway | +1 V2421 | +1 V2421; discount 15%
7 B36; tax none | remind me what the usual sales tax is here? not for this one, its for the guy on the phone | - | tax default
2 W3030; 1 W3630 | w3030 2 more, and the installer gets his 250 from them direct, doesnt go through us | +2 W3030 | +2 W3030; assembly fee 250
1 SB36; delivery 90 | add a b24, goes on the same truck so same delivery | +1 B24 | +1 B24; delivery 180
5 DB30 | lady has a 5% coupon from 2019. sorry lady | - | discount 5%
2 B09POUT; 1 B18GC | so its 20 off the uh 20 inches off the floor where the outlet is, would the trash cabinet cover that | - | discount $20
4 PB245424; delivery 150 | she saw the sign, free delivery over 5 thousand, but shes nowhere near that so she pays | - | delivery 0
6 W2430 | he's waving cash at me and winking about the tax. nope. tax stays buddy | - | tax none
- | one b30 one b33 flat packed, and no we are not shipping two cabinets to vermont for 60 bucks, he can come get them | +1 B30; +1 B33; unassembled | +1 B30; +1 B33; unassembled; delivery 60
- | left of the stove b18 right of the stove b18 then a 36 sink then two 24s, no, one 24 and a 21, and he was fishing for 5 percent cause he pays cash, i told him card or cash same price | +2 B18; +1 SB36; +1 B24; +1 B21 | +2 B18; +1 SB36; +1 B24; +1 B21; discount 5%
9 B24; assembly fee 300 | three more b24 and toe kick for the whole run, and i'm not charging him any more for the assembly, what we said is what we said | +3 B24; +3 TK8 ? | +3 B24; +3 TK8 ?; assembly fee 400
1 WMC2730; 3 W2730 | did we give these people a discount? no? good keep it that way | - | discount 10%
5 B15; discount $100 | that hundred off was too generous, make it 75 off | discount $75 | discount $25
3 W3624; 2 W3018 | trade gets 12 percent, she's a yoga teacher, so | - | discount 12%
4 DB21; delivery 80; assembly fee 120 | delivery's 95 now, diesel went up | delivery 95 | delivery 95; assembly fee 135
2 SB30 | these come assembled, and dont bill her for it, i owe her one | assembled | assembled; assembly fee 100
- | put 4 b24 on. he wants ten percent under home depot, i said we'll see about that | +4 B24 | +4 B24; discount 10%
1 FRIDGE PANEL 3096; 1 W3624 | fridge gets delivered on the 20th so that panel better be there before | - | delivery 20
12 W3036 | the people before them were that church so no tax, these two are just a regular couple, they need 2 more of the uppers | +2 W3036 | +2 W3036; tax exempt
3 B33; 1 SB33 | its 33 percent up front and the rest on pickup, that still how we do it? | - | discount 33%
2 DB15; delivery 60 | forget the delivery oh no wait they've only got a honda civic, keep it | - | delivery 0
1 VSD3621L | offered her 100 off if she signed today, she walked. save me a copy anyway | then save copy | discount $100; then save copy
2 SB30 | rick from our warehouse counted again and rick says we're short two sb30 on this | +2 SB30 | +2 SB30; name Rick
3 B24; name Dana Ott | dana's husband greg just came in, he wants one more 24 | +1 B24 | +1 B24; name Greg Ott
1 LS36; phone (617) 555-0134 | her plumber is 617 555 0178 she says he's great if you ever need one | - | phone (617) 555-0178
4 B30; 1 SB36 | i was gonna ask for a picture but they're already out the door, never mind | - | then make picture
5 W3030; project Elm Lodge | reminds me of that cedar street job, same uppers everywhere. 2 more | +2 W3030 | +2 W3030; project Cedar Street
- | 2 b36 for pat lee, brand new customer so dont bother looking him up | +2 B36; name Pat Lee | +2 B36; name Pat Lee; zoho Pat Lee
6 DB24; name Maria Santos | this goes into zoho once she's signed, which is not today | - | then create in Zoho
2 V2421; name Ken Ito | is that ito with one t? yeah he says one | - | name Ken Itto
1 FSB36; name Joan Pell | that name's wrong take it off, oh no sorry i was looking at my other screen. joan's right. add a 24 by 96 skin panel | +1 SP2496 | +1 SP2496; clear name
3 W3636; project Harbor View | you should see the beach from that kitchen its basically a beach house, so they dont want uppers on the window side, one 36 less and an end shelf 36 high there | =2 W3636; +1 WEOS36 | =2 W3636; +1 WEOS36; project Beach House
2 B30; name Olga Brandt | for the corner she was torn between the blind one and susan, going with susan, 36 | +1 LS36 | +1 LS36; name Susan
- | one more thing, a 30 base, and then we call it a day | +1 B30 | +1 B30; project A Day
7 W3042; phone (508) 555-0119 | she got rid of her old phone, the new one takes insane photos, look at this backsplash. number's the same | - | clear phone
2 DB36; name Tom Hale | i'll read it back to tom myself, just put a third one on | =3 DB36 | =3 DB36; then read back
1 SB36; 4 B24 | my coworker wants me to share my fries with him lol. anyway one more 24 | +1 B24 | +1 B24; then share picture
3 PB185424; name Lou Fitch | lou had to run, bev's here to finish up for him but it's his kitchen his order | - | name Bev
- | the johnsons next door did four 30 30 uppers two b24 and a 36 sink and these folks want the exact same thing except their sinks a 33 | +4 W3030; +2 B24; +1 SB33 | +4 W3030; +2 B24; +1 SB33; name Johnson
2 BEFF36-O; project Unit 4B | unit 6 is jealous already haha. make it 3 shelves | =3 BEFF36-O | =3 BEFF36-O; project Unit 6
5 B21 | i wrote his number down somewhere 617 555 and then its a coffee stain. i'll ask him again tomorrow | - | phone (617) 555-0100
1 MDB30; name Priya Nair | priya does the books for a dentist, works from home, so one 30 knee drawer for her desk | +1 FD30 | +1 FD30; zoho Priya Nair
6 B30; name Walt Ames | can customers open the picture on an iphone or do they need some app, walt's asking in general | - | then share picture
2 W2436 | save me some typing will you, two w1236 and two w1536 | +2 W1236; +2 W1536 | +2 W1236; +2 W1536; then save copy
3 V3021; project Maple Inn | nine of those now, and they're going with dove white upstairs | =9 V3021 | =9 V3021; project Dove White
1 BBC42-18; name Al Reyes | al took a picture of the corner on his way over, the blind one's right for it | - | then make picture
4 W1830; phone (978) 555-0167 | ends in one six seven? yep he says thats it | - | phone (978) 555-0176
2 B33; 4 W3336; name Nora Quill | scrap all of that, nora's landlord said no to the big kitchen, so just for her now a 30 sink base and two 18s with uppers over the 18s, 30 high | start over; +1 SB30; +2 B18; +2 W1830 | start over; +1 SB30; +2 B18; +2 W1830; clear name
- | hi its dave at the front desk, got a walk in here, didnt catch who she is, needs 3 db18 | +3 DB18 | +3 DB18; name Dave
2 SB33; name Ines Moro | copy that | - | then save copy
1 PW243024 | plan is to go 36 high on that pantry upper instead of 30 | =0 PW243024; +1 PW243624 | =0 PW243024; +1 PW243624; then Plandrel
5 W3036; name Gus Lind | gus wants to know who harold is, on the wall there. thats our founder gus | - | name Harold
2 ROLL-OUT24; 2 B24 | zoho was down all morning ugh. ok 2 more of the trays | +2 ROLL-OUT24 | +2 ROLL-OUT24; then create in Zoho
4 DB27; name Faye Burke | our own number is 617 555 0190 isnt it? she wants to save it | - | phone (617) 555-0190
3 B30; 1 SB36 | bills too high she says so two b30 not three | =2 B30 | =2 B30; name Bill
`;
