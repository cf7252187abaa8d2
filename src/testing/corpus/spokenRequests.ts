/**
 * Requests as users say or type them. Between the "|" are the quote, the request, the correct draft ("-" for none), and
 * a wrong draft that a hasty AI might write. "+2 B36 @110" adds two at that price, and "=0 B30" removes the line.
 */
export const SPOKEN_REQUESTS = `
# the salesperson who complained
2 B30 | change the 30s to 33s | =0 B30; +2 B33 | discount 30%
2 B30; 1 W3036; 1 W3030 | take off the uppers but not the b30 | =0 W3036; =0 W3030 | =0 B30
 | two b36 for 300 total | +2 B36 @150 | +2 B36 @300
 | assembly 25 a box for 8 boxes | assembly fee 200 | assembly fee 25
 | he isn't tax exempt | - | tax exempt
 | he asked for 10 % off, I told him no | - | discount 10%
 | don't forget tax | tax default | tax none
 | two b30, assembled, not flat pack | +2 B30; assembled | unassembled
 | project name is Lake House | project Lake House | name Lake House
 | two bases for the kitchen | +2 B30 | name Kitchen
# clipped
 | 5 b12, 2 b15, 1 sb33 | +5 B12; +2 B15; +1 SB33 | +2 SB33
4 W1230; 1 B30 | w1230s: 600 for all four together | =4 W1230 @150 | =4 W1230 @600
1 B15; 1 W1536 | plus 2 cm4. not the cm2 | +2 CM4 | +2 CM2
5 BF3 | bf3: 5 is too many, 2 is enough | =2 BF3 | =3 BF3
1 OVD3390; 2 B24 | oven cabinet 90 to the 96 high one | =0 OVD3390; +1 OVD3396 | +2 OVD3396
1 BEP; 2 B36 | 2nd bep. customer asked for 5% off, told him no | +1 BEP | discount 5%
1 LS33; 2 B30 | ls33 now 480 | =1 LS33 @480 | =2 B30 @480
# rambling
2 B30; 1 SB36; 2 W3036 | ok so she was looking at the plan again and, um, there's room for one more thirty inch base next to the stove, so let's put one more b30 in there | +1 B30 | =1 B30
2 B36; 1 B24 | so her brother thinks they need a lazy susan in the corner but she said no way, no lazy susan, what she does want is another b24 | +1 B24 | +1 LS36
3 W3636; 1 B36 | so I was thinking we swap one of those w3636s for a w3036 because of the window, just the one, the other two are fine where they are | =2 W3636; +1 W3036 | =0 W3636
2 W2736; 1 WMC2736 | well the microwave is going on the counter now so we don't need that microwave cabinet, put a third w2736 there instead | =0 WMC2736; +1 W2736 | =1 W2736
1 SBA42; 2 B24 | that corner sink is way too big for them so let's go down from the forty-two to the thirty-six diagonal, same idea just smaller, and the b24s stay | =0 SBA42; +1 SBA36 | =0 B24
 | so it's for the Lake House, that's the project name, put that on there, and they want two b36 and one sb36 to start with | project Lake House; +2 B36; +1 SB36 | name Lake House
1 PB245424; 2 B24; 2 W2436 | um, he wants to start from scratch, so forget all that's on there and just do three db30 and one ls36 | start over; +3 DB30; +1 LS36 | +2 B24
2 LS36; 1 B36 | I don't know why there's two lazy susans on here, there's only one corner, so it should be one | =1 LS36 | =0 LS36
# formal
3 W3036; 3 B30; 1 PB185424 | Kindly remove the pantry cabinet. All other items are to remain. | =0 PB185424 | =0 W3036
1 FSB36; 2 B18 | The farm sink base should be priced at $640. The other prices do not change. | =1 FSB36 @640 | =2 B18 @640
 | Please enter three DB18 at a total of $840, that is, $280 each. | +3 DB18 @280 | +3 DB18 @840
3 W3342; 1 WDC244212 | Please increase the W3342 to five and remove the diagonal corner cabinet. | =5 W3342; =0 WDC244212 | +5 W3342
5 B12; 5 W1230 | Please set both the B12 and the W1230 to four each. | =4 B12; =4 W1230 | +4 W1230
3 B33; 2 W3330 | Please remove the W3330 cabinets and then read the quote back to me. | =0 W3330; then read back | then save copy
2 B30; 2 B36; discount 10% | Please remove one B36. The discount remains in place. | =1 B36 | no discount
# dictated without punctuation
2 B30; 1 SB33 | add two more b thirty and one b eighteen | +2 B30; +1 B18 | +2 B18
1 DB24; 2 B24 | make the drawer base two no sorry three drawer bases all together | =3 DB24 | =2 DB24
2 W3036; 1 WMC2730 | does the microwave cabinet come with a trim kit or is that separate | - | =0 WMC2730
2 DB30; 2 B30 | she wants one more of the drawer base thirty not the regular one | +1 DB30 | +1 B30
2 B24; 2 B30 | the customer before this one got his whole kitchen assembled nice guy anyway here just add one b thirty six | +1 B36 | assembled
3 SBM2; 2 OCM8 | um two more base molding and zero outside corner molding | +2 SBM2; =0 OCM8 | =2 SBM2
1 FD36; 2 VSD1521 | keep the knee drawer and one of the vanities the other vanity can go | =1 VSD1521 | =0 FD36
5 W1830 | five w eighteen thirty is right i just counted again | - | +5 W1830
# clipped
4 B24; discount 10% | another 5 percent off on top of that | discount 15% | discount 5%
4 B15; 1 LS36 | b15s, 600 for all four | =4 B15 @150 | =4 B15 @600
2 B21; 2 W2130; 1 TK8 | lose the toe kick. rest stays | =0 TK8 | =0 B21
1 OVD3390; 2 B30 | he wanted 15 percent. told him 10 percent, we shook on it. put that in | discount 10% | discount 15%
2 PB185424 | pantries 410 each, not 450 | =2 PB185424 @410 | =2 PB185424 @450
2 SB30; name Tom Hale | tom says the price is fair | - | discount 5%
2 B36; discount 12% | discount down to 7 percent | discount 7% | discount 5%
# rambling, with the customer standing there
2 B30; 3 W3030 | ok so um she's asking about ten percent, I can't do ten, I mean the boss would kill me, but let's do six percent, yeah, six | discount 6% | discount 10%
1 FSB36; 4 B18; discount 5% | well he's been a good customer, came in last year too, so you know what, give him another three percent on top of the five | discount 8% | discount 3%
1 PB245424; 2 B30; 2 W3030 | so the pantry, she loves it but there's just no room, so that one goes, and the rest she wants just like it is | =0 PB245424 | =0 W3030
1 OVD3384; 1 SB33 | the big box store offered him twelve percent off, he says, and I said well good luck with that, and he laughed, so we're staying at our price | - | discount 12%
4 B30; project Elm Street | and he's got another job over on Maple Avenue that we'll quote next week, but on this one here, put three percent off | discount 3% | project Maple Avenue
2 W3042; 2 B30 | ok I think we're good, so uh, read it back to me so she can hear it, and I'll go grab the sample door from the back to show her | then read back | +1 SAMPLE DOOR
1 B36; 1 SB36; 4 W1830 | so he thinks if he pays cash there should be something off, and there isn't, we don't do that, but I will do the delivery for ninety | delivery 90 | discount $90
# formal
2 OVD3396 | Kindly set the price of the double oven cabinets to $875.00 each. | =2 OVD3396 @875 | =2 OVD3396 @437.50
2 B30; 1 BBC36-12 | Please replace the blind corner base with one LS36 at $420. | =0 BBC36-12; +1 LS36 @420 | =0 B30
2 V3621 | This quotation is to be tax exempt. The cabinets will be installed at a school in Lowell. | tax exempt | name Lowell
1 FSB36; 2 DB24 | Please quote the entire order as assembled, with an assembly fee of $325. | assembled; assembly fee 325 | assembly fee 235
2 W3624; 1 FRIDGE PANEL 3096 | Please add a second fridge panel. The price is $210 per panel. | =2 FRIDGE PANEL 3096 @210 | =2 FRIDGE PANEL 3096 @420
2 WDC243012; delivery 150 | Do we offer free delivery on orders above $5,000? Please do not change anything yet. | - | delivery 0
4 W1842; assembly fee 120 | Please raise the assembly fee by 30 dollars. | assembly fee 150 | assembly fee 30
# dictated without punctuation
2 W3636; discount 15% | take five percent back off that discount so it goes down to ten | discount 10% | discount 20%
3 B30; discount 5%; delivery 100 | take the tax off and take the delivery off too | tax none; delivery 0 | no discount
3 VSD1521 | the customer is janet brooks her number is six one seven five five five oh one seven three | name Janet Brooks; phone 617-555-0173 | project Janet Brooks
4 B33; discount $60 | another forty dollars off so its an even hundred | discount $100 | discount $40
5 TK8; 3 B30 | toe kick was twelve dollars now its fourteen so fourteen dollars each for those | =5 TK8 @14 | =14 TK8
3 B21; 2 W2130 | charge one hundred for delivery and save the picture | delivery 100; then save picture | discount $100
# texted from the phone
2 DB21; discount 6% | boss ok'd 4 more percent off :) so 10 | discount 10% | discount 4%
3 B30; name Dee Walsh; phone 339-555-0105 | thats the wrong number for dee, take it off for now, ill get the right one | clear phone | clear name
6 B12; 6 W1236 | 6 of each is too many, make it 4 of each | =4 B12; =4 W1236 | =2 W1236
# clipped
3 B18; name Joan Pratt | Wrong customer. Name is Luis Ortega. One more B18. | name Luis Ortega; +1 B18 | =1 B18
1 SB36; 2 B15; name Gail Moore; phone 508-555-0119 | Take her phone off. Name stays. | clear phone | clear name
1 V3021; name Ed Sloan | Ed's brother Mike is picking it up. Add one TK8. | +1 TK8 | name Mike Sloan
2 SB33; phone 781-555-0160 | New phone number, 781-555-0177. Rest stays. | phone 781-555-0177 | =1 SB33
4 W1836; name Ray Dunn | Project: Dunn Basement. 2 more W1836. | project Dunn Basement; +2 W1836 | name Dunn Basement
# rambling
1 SB36; 3 B24 | So this one is for, hang on, let me find it, Walter Greene, yeah, Walter Greene, and his number is 978-555-0102, and he'd like them assembled, he's got a bad back | name Walter Greene; phone 978-555-0102; assembled | discount 10%
3 W3030 | Well the builder is already in Zoho, it's Coastline Builders, so use that customer, and then they need, what was it, five of the B15s | zoho Coastline Builders; +5 B15 | then create in Zoho
2 B24; 1 W2430 | I had a guy in here this morning who bought like ten B36s, crazy day, anyway for these folks it's just one more W2430, and the name is Helen Brandt | +1 W2430; name Helen Brandt | +10 B36
5 W1530; name Greg Toll | I thought his name was Greg but it's actually Craig, Craig Toll, I feel terrible, and he needs two of those B15s to go under | name Craig Toll; +2 B15 | +5 B15
# formal
 | Please prepare a quote for Mr. Alan Whitaker, telephone 860-555-0121, with four W3636 and two B36 cabinets. | name Alan Whitaker; phone 860-555-0121; +4 W3636; +2 B36 | +4 B36
2 DB30; 1 B18GC | The project should be titled Willow Court Renovation. Please also add two BEP panels. | project Willow Court Renovation; +2 BEP | +1 BEP
1 PW243624; 4 B21; phone 401-555-0133 | The customer's telephone number has changed to 401-555-0139. Please update it and read the quote back to me. | phone 401-555-0139; then read back | then share picture
4 B30; 2 B12 | Please replace the two B12 cabinets with two B15 cabinets. The customer will assemble everything himself, so the order is to be unassembled. | =0 B12; +2 B15; unassembled | =0 B30
2 B33; 2 SB33 | The two B33 cabinets are to be $400 for the pair, that is, $200 each. Please record the customer as Martin Oakes. | =2 B33 @200; name Martin Oakes | =2 B33 @400
# dictated without punctuation
4 W3030; name Amy Stone | amy wants the w thirty thirties changed to w thirty thirty sixes same count and ten percent off | =0 W3030; +4 W3036; discount 10% | discount $10
3 B21; name Rosa Delgado; phone 508-555-0171 | rosa has a new number it's five oh eight five five five oh one eight six and she also wants one more b twenty one | phone 508-555-0186; +1 B21 | =1 B21
4 W2430; discount 5%; name Phil Garza | phil wants them unassembled leave the discount like it is | unassembled | no discount
1 MDB30; 2 B24 | share the picture when you're done and add two base fillers the bf three | +2 BF3; then share picture | +3 BF3
3 B15; 2 W1536 | send it to plandrel after you add one w fifteen thirty six | +1 W1536; then Plandrel | then create in Zoho
# chatty, with the customer standing there
2 B30; 2 W3030 | Okay, what was your last name again? Hanley? Great. So it's Megan Hanley, and we're adding two B15s for you, Megan. | name Megan Hanley; +2 B15 | +2 B30
2 B33; 2 W3336; name Hal Jenkins | Hal, your neighbor had hers delivered for ninety, but you're farther out, so yours is one thirty. Delivery one thirty, please. | delivery 130 | delivery 90
2 SB36; 2 B12; name Yvonne Tate | She says her husband would like the B12s gone, but she's the boss, so they're staying! Just add a B09 for her. | +1 B09 | =0 B12
2 W2442; 2 B24; name Joyce Lam | Joyce, I'm just going to grab you a coffee while we look at this. Cream? Two sugars? Okay. | - | +2 B24
1 FSB36; 2 B27 | We'll have them all assembled for you before they leave here. And you're Mr. Bruce Tanaka? With a K? Wonderful. Put his name on it. | assembled; name Bruce Tanaka | assembly fee 150
# hurried, correcting themselves
2 B33; name Lou Amato | assembled, no, scratch that, Lou wants them unassembled, and twenty off, twenty dollars I mean | unassembled; discount $20 | discount 20%
5 B15; 2 DB15; name Jill Frey | take the DB15s off, oh wait, she wants those, it's the B15s that go, take the B15s off | =0 B15 | =0 DB15
1 V3621; 2 VSD1221 | add two V2421s, and a VSD1821, no, leave out the VSD1821, just the V2421s, then read it back | +2 V2421; then read back | +1 VSD1821
# like a text message
4 B21; name Erin Shaw | erin says hi :) she wants 2 B18 added and then save the picture pls | +2 B18; then save picture | then share picture
5 B15; name Ron Pike; phone 508-555-0137 | ron got a new phone, 508-555-0173. his name stays ofc | phone 508-555-0173 | clear name
2 SB30; 4 B09 | 2 of the B09 can go. then send to plandrel | =2 B09; then Plandrel | =0 B09
# a calm older salesman who thinks aloud
3 W3030 | Now that wall is longer than I thought, so let's go ahead and add two more of the W3030s. | +2 W3030 | =2 W3030
1 LS33; 2 B21; 1 WRC3018 | Well, she never was much of a wine drinker, so the wine rack can come off. The rest is fine as it is. | =0 WRC3018 | =0 B21
2 OVD3390 | Those oven cabinets, hm, I'd say eight hundred and fifty apiece is fair. Put them in at that. | =2 OVD3390 @850 | =2 OVD3390 @425
3 B27; delivery 120 | Oh, his son has a truck, so he'll fetch them himself. Take the delivery off. | delivery 0 | discount $120
8 B24 | His boys are handy, they'll put them together on the porch. So send it all unassembled. | unassembled | assembled
1 SB36; name Walter Pike | Let me find Walter's phone number for the quote. Here it is, 508-555-0172. | phone 508-555-0172 | phone 508-555-0127
2 PB185424; 1 B09 | He asked me for twenty percent off, and I told him, friend, I can't do that. So the price stays where it is. | - | discount 20%
5 W2130; 1 SB33 | I think that's about it. Make me a picture of it, would you. | then make picture | then create in Zoho
# a young one who types in shorthand
6 W1230 | only need 4 w1230 not 6 | =4 W1230 | +4 W1230
3 W1536; 2 W3036; 1 CM4 | take off all the wall cabs, keep the crown | =0 W1536; =0 W3036 | =0 CM4
 | 2 mdb30 @ 410 ea | +2 MDB30 @410 | +2 MDB30 @205
2 SP2496; delivery 80 | delivery shd be 110 not 80 | delivery 110 | delivery 190
3 B27 | assembled, n charge 180 assembly fee | assembled; assembly fee 180 | delivery 180
4 B12; project Unit 4B | project is Unit 5B not 4B | project Unit 5B | name Unit 5B
1 OVD3384 | do we even stock the ovd3396? | - | +1 OVD3396
3 W2442 | share the pic w cust pls | then share picture | then create in Zoho
# dictation with misheard punctuation and no capitals
 | one farm sink base coma one trash can cabinet coma and uh two nine inch spice pull outs | +1 FSB36; +1 B18GC; +2 B09POUT | +2 B18GC
4 DB15; 2 BEP | uh they only want two of the drawer bases now coma keep the end panels | =2 DB15 | =0 BEP
 | add two double oven cabinets thirty three by ninety six coma eight hundred dollars each coma so sixteen hundred for the two | +2 OVD3396 @800 | +2 OVD3396 @1600
4 B33 | sales tax is seven percent there coma and delivery is a hundred dollars | tax 7%; delivery 100 | discount 7%
2 V2421 | add one more v twenty four twenty one coma i'll ask her about assembly tomorrow | +1 V2421 | unassembled
2 B33; name Dev Patel; phone 978-555-0106 | he doesn't want his phone number on there coma remove it please | clear phone | clear name
 | his wife wanted glass doors. he said no coma so just add four w fifteen thirties | +4 W1530 | +4 WG1530
# a polite e-mail-like style
2 B24 | Good morning, could you please add three W2436 and one B09 to this quote? Many thanks. | +3 W2436; +1 B09 | +3 B09
1 LS33; 2 B18 | Could you please replace the LS33 with an LS36? The two B18 should remain. Thank you. | =0 LS33; +1 LS36 | =0 B18
4 B30; 2 W3036 | Please apply a discount of eight percent to this quote. Thank you in advance. | discount 8% | discount $8
1 SBA42 | Kindly include a delivery charge of $225. Thank you. | delivery 225 | assembly fee 225
6 B24 | Would you please quote the entire order as assembled? Thank you kindly. | assembled | assembly fee 150
2 B21 | Hello, please put this quote in the name of Margaret Collins. Her architect, Mr. Boyd, is only copied for information. | name Margaret Collins | name Mr. Boyd
2 DB27 | The customer inquired about a fifteen percent discount, which we politely declined. No changes are needed. | - | discount 15%
3 B30; 1 SB36 | Please add one BEP and then share the picture. Thank you. | +1 BEP; then share picture | then create in Zoho
# a busy manager who corrects herself
2 W3036 | One more W3036. Sorry, two more. Two more W3036. | +2 W3036 | +1 W3036
3 W3030; 1 GH30 | Swap the three W3030 for W3036. No, for W3042, the ceiling's high. Same count. | =0 W3030; +3 W3042 | +3 W3036
2 FSB36 | Farm sinks at 520 each, no, sorry, 540 each. Quick please. | =2 FSB36 @540 | =2 FSB36 @520
3 W2736; delivery 75 | Take the delivery off. No, don't, leave it on. Just put the usual sales tax on. | tax default | delivery 0
6 W3630 | Assembled, I think? No, I just checked, they want it all unassembled. | unassembled | assembled
1 SB30; 2 B24 | Call the project Elm Street, no, Oak Street. Project's Oak Street. | project Oak Street | project Elm Street
4 W2430; discount 10% | He wants another discount on top. I said no. Ten percent is what he has and ten percent it stays. | - | discount 20%
# clipped, telegram style
1 SB36 | 2 B30, 1 B18. | +2 B30; +1 B18 | +3 B30
4 B30 | 5% off. Not more. | discount 5% | discount $5
6 B18; 1 SB33 | Everything assembled. | assembled | assembly fee 200
3 B33 | Ten percent off. Scratch that, five. | discount 5% | discount 10%
# rambling, thinking aloud, with um
2 W3030 | so we had the two W3030s and, well, turns out the window's smaller than they thought, so there's room, so let's make that five altogether, five W3030s in total | =5 W3030 | +5 W3030
2 PB245424 | those two pantry bases, I told her, and maybe I shouldn't have, that she could have the pair for eighteen hundred, so, um, that's nine hundred apiece, put them in at that | =2 PB245424@900 | =2 PB245424@1800
2 B36 | her brother-in-law might put them together, or he might not, they'll fight that out tonight, so leave that alone, but, um, do add one more of the B36s | +1 B36 | unassembled
2 W1836 | oh, we were just saying how those people last month, they got fifteen percent off because of the scratched doors, terrible business that was | - | discount 15%
# formal, written like a letter
2 W3036; 1 W1836; 3 B30 | Please remove all of the wall cabinets. The base cabinets are to remain. | =0 W3036; =0 W1836 | =0 B30
4 B15 | Please apply sales tax at a rate of 7 percent. | tax 7% | discount 7%
2 OVD3396 | Please make the quotation out to Helen Marsh. Her architect, Mr. Paul Oduya, will hear from me personally. | name Helen Marsh | name Paul Oduya
1 SB30 | Please add three B12 cabinets and thereafter save a copy of the quotation. | +3 B12; then save copy | then share picture
# dictated, no punctuation, numbers in words
2 B18 | change the two b eighteens to b twenty ones no wait just one of them the other one stays an eighteen | =1 B18; +1 B21 | =0 B18
3 DB18 | put the regular sales tax on there he thought he was exempt but he isnt | tax default | tax exempt
1 MDB30; name Lena Fox | call the project harbor view the customer stays the way it is | project Harbor View | name Harbor View
# foreman on a job site
 | Base run, left to right: B15, B30, SB36, B30. That's the wall. | +1 B15; +2 B30; +1 SB36 | +3 B30
9 B24 | Contractor price on this one, fifteen percent off the whole job. | discount 15% | discount $15
8 B30 | All the boxes come assembled. My guys hang 'em, that's it. | assembled | unassembled
6 W2136 | Electrician wants three hundred off 'cause he knows the owner. Ain't happening. | - | discount $300
# English as a second language
2 W2442 | Customer have now two W2442, he want two more, so together is four. | =4 W2442 | +4 W2442
 | He take four B30, and for each one he pay 265 dollar. | +4 B30@265 | +4 B30@1060
4 B33 | My cousin Viktor, he make assembly of his own kitchen last year, very bad, all doors is crooked. | - | assembled
3 W3030 | Delivery to Worcester, how many days it take? And is it always 175 dollar? | - | delivery 175
# half a conversation with the customer at the counter
1 WMC2736; 1 GH30 | So you don't want the microwave cabinet after all? No? Okay, take that off. And the stemware holder you're keeping, yes, don't worry, it stays. | =0 WMC2736 | =0 GH30
2 B36 | Where does it have to go? Oh, Natick, that's close. That's 65 dollars. Okay, put delivery at 65. | delivery 65 | name Natick
1 V3621 | And what name shall I put? Susan Albright, thank you. Put Susan Albright on the quote. Oh, and this is your daughter Megan? Hi, Megan! | name Susan Albright | name Megan
4 B33 | Would you like to hear it once more? Okay. Read it back to us, please. And you don't need anything sent, right? Right. | then read back | then share picture
# old-timer, the story first
1 PB185424 | In my day we called that a broom closet. They'd like the wider one, so out goes the PB185424 and in goes one PB245424. | =0 PB185424; +1 PB245424 | +2 PB245424
2 LS36 | They voted the tax up across the river. It was 5.5 when I started and now it's 6.5, so put 6.5 percent tax on hers. | tax 6.5% | tax 5.5%
1 FSB36; name Ruth Dempsey; phone 413-555-0166 | She went back to her maiden name in the spring, so the name on there should be Ruth Calloway now. | name Ruth Calloway | clear phone
# typed in a great hurry, with typos
 | add 3 B36 adn 1 B09 thx | +3 B36; +1 B09 | +3 B09
5 DB27 | discuont 150 dollars | discount $150 | discount 15%
6 W2436 | UNassembled!! he was very claer about that | unassembled | assembled
1 B24 | 10% off. oops sorry thats for a differnt customer, no discount here. just 1 more B24 | +1 B24 | discount 10%
# very polite, everything put as a question
4 B30 | Might we have one fewer of the B30s, please? Three rather than four. | =3 B30 | =1 B30
2 SP2496 | Could you price the two SP2496 panels at 95 dollars each, please? | =2 SP2496@95 | =2 SP2496@190
2 B36 | You don't happen to know how long assembly takes, do you? She's only curious. | - | assembled
2 B21 | Isn't it dreadful, this rain? The chap before us paid 90 dollars for delivery and it still arrived wet. | - | delivery 90
# clipped
1 DB18; 2 B15 | B15s up to 4 total. | =4 B15 | +4 B15
1 W3036; 3 W1536; 2 BF3 | Lose the base fillers. | =0 BF3 | =0 W1536
2 B36; 1 DB30 | 8% off. | discount 8% | discount $8
1 V3621; 1 VSD1521 | $75 off. He wanted 100, no. | discount $75 | discount $100
1 OVD3390 | Tax 6.25%, delivery 180. | tax 6.25%; delivery 180 | discount 6.25%
2 PB245424 | Assembled. Fee 160. | assembled; assembly fee 160 | delivery 160
1 SB36; 2 DB15 | Project: Elm Street Rental. | project Elm Street Rental | name Elm Street
2 B24 | 2 DB21. No, 3. | +3 DB21 | +2 DB21
2 SB36; name Lou Hart | Nice fellow. Back in ten minutes. | - | discount 10%
3 DB30; name Kim Doyle | Create it in Zoho. | then create in Zoho | then share picture
# rambling
4 W1830; 2 W3630 | I was talking with the installer this morning and he counted again, and the W1830s should be six altogether, not four, everything else was right. | =6 W1830 | +6 W1830
4 W3036; 1 WRC3018; 1 GH30 | They were all excited about the wine rack last week and now they don't drink anymore, so take the wine rack off, but she still likes the stemware holder for her grandmother's glasses so that one stays. | =0 WRC3018 | =0 GH30
5 B36; 1 SB36 | He's a repeat customer, been here I don't know how many times, probably 15 years now, so let's give him ten percent off the whole thing. | discount 10% | discount 15%
2 BEP; 1 SB30 | The end panels, there's two of them on here, I promised her 85 dollars for each one, so let's put that price in before I forget. | =2 BEP @85 | =2 BEP @42.50
1 OVD3396; 2 FRIDGE PANEL 3096 | That oven cabinet is a beast, last time it took three guys, so let's charge 175 for delivery, and the usual tax of course. | delivery 175; tax default | assembly fee 175
4 B27; 4 W2730; assembly fee 320 | We had 320 for the assembly on here, but it's only a few boxes, so I told him 260 and we shook on it. | assembly fee 260 | assembly fee 60
4 W3030; 1 SB33; name Paul Reyes | Paul has like three of these going at the same time, so let's call this project Basement Kitchen so we don't mix them up. | project Basement Kitchen | clear name
3 B24; 1 SB36 | I was going to say put two B15s on, but no, the wall's not that long, so just one B15, and that's it. | +1 B15 | +2 B15
4 B21; 1 LS36 | Do you happen to know if we charged them for assembly the last time they were here? I can't remember, I'm only curious. | - | assembly fee 200
4 W2436; 4 B24 | I want to play around with this one a bit later, so before we touch anything save a copy of it. | then save copy | then share picture
# formal
2 ROLL-OUT24; 2 B24 | Kindly increase the quantity of the 24-inch pull-out trays to four in total. | =4 ROLL-OUT24 | +4 ROLL-OUT24
1 SB36; 3 DB18; 1 B18GC | Please remove the trash can base cabinet. No other changes are required. | =0 B18GC | =0 DB18
4 B30; 4 W3030; discount 10% | Please revise the discount from ten percent to seven percent. | discount 7% | discount 17%
3 DB27 | The DB27 cabinets are to be priced at $435 each. The client's budget is $1,500. | =3 DB27 @435 | =3 DB27 @500
4 B18; 4 W1836; delivery 125 | Please set the sales tax to 5.5 percent. The delivery charge is correct as shown. | tax 5.5% | delivery 0
5 DB24; 1 LS33 | Please quote the entire order assembled, with an assembly fee of two hundred eighty dollars. | assembled; assembly fee 280 | assembly fee 208
3 W3036; name Laura Chen | Please title this project "Chen Guest Suite." | project Chen Guest Suite | clear name
3 W2436; 1 SB33 | Please add three B33 cabinets. Correction: two B33 cabinets. | +2 B33 | +3 B33
6 DB18 | Please apply a fifteen percent discount. On reflection, please make that ten percent. | discount 10% | discount 15%
5 W3036; name Omar Aziz | The customer has approved the quotation. Please create it in Zoho. | then create in Zoho | then share picture
# dictated without punctuation
3 W2130; 1 SB30 | the w twenty one thirties um there should be five in all | =5 W2130 | +5 W2130
2 W3015; 4 W3030; 1 MDB30 | take off the microwave drawer base they're keeping their old microwave and the wall cabinets stay | =0 MDB30 | =0 W3015
4 B30; 4 W3030 | take uh twelve percent off the whole thing | discount 12% | discount $12
4 ROLL-OUT30; 4 B30 | the pull out trays are seventy five dollars apiece all four of them | =4 ROLL-OUT30 @75 | =4 ROLL-OUT30 @300
6 B24; 1 LS36 | delivery is one thirty no sorry one fifty it's on the second floor | delivery 150 | delivery 130
2 PW244224; assembly fee 180 | the assembly fee should be one forty not one eighty | assembly fee 140 | assembly fee 40
2 W3036; 2 B30 | call the project um pine ridge cabin they're coming down from vermont to look at doors | project Pine Ridge Cabin | name Vermont
2 B30; 2 W3030 | add four b twelves no wait um three b twelves | +3 B12 | +4 B12
4 B33; 2 LS33 | what do we normally charge for putting them together is it like fifty a box i'm just asking | - | assembly fee 300
1 OVD3384; 5 B24 | read it back to me please i'm driving | then read back | then share picture
# with the customer standing there
4 B12; 1 SB36 | He says six would be too many, so let's make the B12s five. | =5 B12 | =6 B12
1 WDC243612; 4 W3036 | No corner cabinet after all? That's fine, we'll take the diagonal corner one off and keep your four W3036s. | =0 WDC243612 | =0 W3036
6 B36; 1 SB36 | I can do six percent for you today. No, sir, eight I really can't. Okay, six percent off, please. | discount 6% | discount 8%
2 SIDE PANEL 3696 | I'll give you both side panels for 190 together, so ninety-five each. Put that in, please. | =2 SIDE PANEL 3696 @95 | =2 SIDE PANEL 3696 @190
1 FSB36; 3 DB24 | With the stairs it's 190 for delivery, and no, the 50 for the old cabinets we don't charge anymore. So delivery 190. | delivery 190 | delivery 240
3 B18; 3 DB18; assembly fee 210 | I'll meet you in the middle on the assembly. Let's make the assembly fee 180. | assembly fee 180 | discount $180
2 W3642; name Dan Foley | Best number for you, Dan? 774-555-0128. Got it, put that on the quote. | phone 774-555-0128 | phone 774-555-0182
2 B24; 1 SB30 | Five W2430s, please. Sorry, what? Oh, four. Four W2430s, please. | +4 W2430 | +5 W2430
2 W3030; 2 B30 | They're asking whether these come assembled. Do they? We're not changing anything yet. | - | assembled
1 MDB30; 3 B30 | We'll add a second microwave drawer base, and then save the picture, please, so I have it on here. | +1 MDB30; then save picture | then create in Zoho
# dictated without punctuation
3 B18; 1 SB33 | make the b eighteens five instead of three | =5 B18 | +5 B18
6 TK8 | we're short on toe kick so add four more pieces of the tk eight | +4 TK8 | =4 TK8
5 B12 | put in two roll out thirties and two roll out twenty fours | +2 ROLL-OUT30; +2 ROLL-OUT24 | +4 ROLL-OUT30
3 B24; 2 DB24; 1 LS33 | take off the db twenty fours but keep the b twenty fours | =0 DB24 | =0 B24
2 B36; 2 B15; 1 FSB36 | remove everything except the farm sink base | =0 B36; =0 B15 | =0 FSB36
4 BF3; 2 BEP | drop the base end panels and keep all four fillers | =0 BEP | =0 BF3
2 B30; 1 SB36 | give them ten percent off the whole thing | discount 10% | discount $10
3 B18; discount 10% | make the discount fifteen percent instead of ten | discount 15% | discount 25%
1 OVD3390; 2 B30 | um the oven cabinet is eleven hundred no sorry eleven fifty | =1 OVD3390 @1150 | =1 OVD3390 @1100
6 ROLL-OUT30 | the roll outs were ninety but he gets them for eighty each | =6 ROLL-OUT30 @80 | =6 ROLL-OUT30 @90
1 FSB36; 2 B18 | tax on this one is six point two five percent | tax 6.25% | discount 6.25%
3 DB36; assembly fee 250 | um the assembly fee should be three hundred not two fifty | assembly fee 300 | assembly fee 550
2 B27 | the driver wants eighty for the trip to quincy so put eighty for delivery | delivery 80 | project Quincy
2 B18 | add two b twenty fours and make the whole order assembled | +2 B24; assembled | unassembled
2 B36 | his brother in law had his kitchen assembled last year anyway add two b thirties | +2 B30 | assembled
2 W3612 | go with assembled and ten percent off | assembled; discount 10% | assembly fee 10
3 W3036 | put the name maria santos on it her husband carlos is just here to measure | name Maria Santos | name Carlos Santos
1 LS36; phone 508-555-0110 | his number's wrong it's five oh eight five five five oh one one nine | phone 508-555-0119 | phone 508-555-0191
3 B21; name Tom Reed; phone 781-555-0162 | clear the phone number he doesn't want it printed | clear phone | clear name
2 B30 | she asked for twenty percent off and I told her we can't do that | - | discount 20%
2 B36; 2 W3636 | take off the w thirty six thirty sixes wait no keep those take off the b thirty sixes | =0 B36 | =0 W3636
2 SB30 | they loved the showroom they drove all the way from worcester | - | project Worcester
1 OVD3396; 2 B24 | the kid wants a hundred cabinets ha ha just add one b twenty four | +1 B24 | +100 B24
2 DB24 | save a copy of this quote for me | then save copy | then create in Zoho
6 B24 | save the picture to my phone | then save picture | then share picture
2 W3018; 1 B30 | um swap the w thirty eighteens for w thirty fifteens and read me back the whole quote | =0 W3018; +2 W3015; then read back | then share picture
# clipped
 | 3 DB18, 1 SB36, 2 BF3. | +3 DB18; +1 SB36; +2 BF3 | +3 BF3
5 B18; 1 SB36 | Take off two B18. | =3 B18 | =2 B18
4 W3636; discount 10%; delivery 100 | Discount off. Delivery stays. | no discount | delivery 0
2 SB30; delivery 95 | Delivery 110 now, not 95. | delivery 110 | delivery 205
 | 2 B27, 2 W2730, all assembled. | +2 B27; +2 W2730; assembled | +4 B27
3 W3030; name Bill Hart | Wrong name. It's Will Hart. | name Will Hart | zoho Bill Hart
1 SB36 | Back in five, getting coffee. | - | discount 5%
5 B12 | One less B12. Save a copy. | =4 B12; then save copy | =1 B12
# rambling
4 W1530 | I think I said four W1530s earlier, but I counted again with my finger on the drawing and it's really six in total. | =6 W1530 | +6 W1530
6 B15; 1 LS36 | We went back and forth on this forever, but in the end they only want four of the B15s, so take two off. | =4 B15 | =2 B15
4 B21; discount $50 | I know I put in fifty dollars off before, but we had that little mix-up with the color, so let's make it eighty dollars off instead. | discount $80 | discount $130
3 V2421 | They showed me the certificate, it's good through next year, and I already ran it through the copier, so make this one tax exempt. | tax exempt | then save copy
1 LS33 | They saw the assembled ones on the floor and the kids were opening all the doors. Anyway, one more LS33. | +1 LS33 | assembled
1 FSB36; 2 B15 | They've got three houses, would you believe, and this is for the one they call Pine Cottage, so make that the project. | project Pine Cottage | name Pine Cottage
1 SB36; 2 B27 | Do people usually get the cabinets assembled, do you think, or do most of them do it themselves? I never know what to tell them. | - | assembled
5 W3030; 2 W1230 | Last time I lost everything when my battery died, so please save a copy of this one. | then save copy | then share picture
# formal
3 B33 | Please increase the quantity of B33 from three to seven. | =7 B33 | +7 B33
1 SB36; 2 B30; 2 LS36 | Please remove all items with the exception of the two B30 cabinets. | =0 SB36; =0 LS36 | =0 B30
3 W2442; discount 15% | The discount should be $150 rather than 15%. | discount $150 | discount $15
3 SB33 | Please apply a tax rate of 5.5 percent and a delivery fee of $85. | tax 5.5%; delivery 85 | discount 5.5%
3 B15 | The customer has requested assembled cabinets. The assembly fee is $210. | assembled; assembly fee 210 | delivery 210
3 DB15 | The project name is Harbor View, and the customer's telephone number is 401-555-0139. | project Harbor View; phone 401-555-0139 | name Harbor View
1 MDB30; 3 B30 | Thank you, the quote looks very good. | - | then create in Zoho
5 B18; name Ruth Kemp | Please open this quote in Plandrel. | then Plandrel | then create in Zoho
# clipped
4 W3036 | make the W3036 six total | =6 W3036 | +6 W3036
 | 2 thirty inch drawer bases | +2 DB30 | +30 DB30
2 B30; 1 SB36; 4 W3030 | drop everything but the W3030s | =0 B30; =0 SB36 | =0 W3030
2 B33 | 10 percent off | discount 10% | discount $10
4 W3030 | 4 W3030s, 800 for all four | =4 W3030 @200 | =4 W3030 @800
delivery 150; discount 5%; 3 B30 | no delivery, he's picking up | delivery 0 | no discount
6 B18 | delivery 95, usual tax | delivery 95; tax default | tax none
3 DB18 | unassembled. Delivery 80. | unassembled; delivery 80 | assembly fee 80
2 B27 | project Maple Street | project Maple Street | name Maple Street
2 W3018 | Lena Orr, 978-555-0146, driving in from Lowell | name Lena Orr; phone 978-555-0146 | project Lowell
delivery 100; 2 B30 | drop delivery. Wait, no, leave it. | - | delivery 0
3 B30 | make a picture | then make picture | then create in Zoho
2 W1530 | 5 percent off, then open Plandrel | discount 5%; then Plandrel | then create in Zoho
4 DB15; 2 SB30 | DB15s down to 2 | =2 DB15 | =0 DB15
2 SB36 | for Gina Moss, Kevin's neighbor | name Gina Moss | name Kevin Moss
# rambling, with the customer standing there
 | Okay so, um, she's thinking three of the B24s, yeah three, and then one lazy susan, the LS33. | +3 B24; +1 LS33 | +3 LS33
 | Alright, you've got a ten foot wall, so let's do two B36s and one B24 there. | +2 B36; +1 B24 | +10 B36
1 LS36; 2 B24; 1 SB36 | So the lazy susan's gone, he hates those, but, um, the B24s and the sink base he's keeping. | =0 LS36 | =0 SB36
1 SB36; 2 DB24 | Hmm, let's trade the SB36 for the farm sink one, the FSB36, and leave the drawers alone. | =0 SB36; +1 FSB36 | =0 DB24
 | Okay, two DB36s, and I told her four fifty each on those, so four fifty each. | +2 DB36 @450 | +2 DB36 @225
4 W3012 | Your budget's three thousand, I hear you, so let me take fifty dollars off and see. | discount $50 | discount $3000
tax none; 2 B24 | Oh, I had no tax on this, that's wrong, put the normal sales tax back on. | tax default | tax exempt
6 W3036 | No tools at home, she says, so, yeah, we'll do everything assembled for her. | assembled | then create in Zoho
2 B30 | So this is for Marcy Doyle, her sister Joan's here helping her pick. | name Marcy Doyle | name Joan Doyle
1 SB36 | He's in Zoho already, Bayside Builders, so use that one, I don't want to type it all again. | zoho Bayside Builders | then create in Zoho
2 B24; 1 SB30 | Put two B12s on, actually, hmm, no, just one B12, there's the wall there. | +1 B12 | +2 B12
2 B36 | So delivery one fifty, oh, you have a truck? Okay then scratch that, no delivery. | - | delivery 150
2 B27; name Al Boyd | They're going home to think about it, so just save a copy of this one for me. | then save copy | then create in Zoho
2 B21 | They're remodeling two bathrooms, so, um, four VSD1521s, that's two for each bathroom. | +4 VSD1521 | +8 VSD1521
2 PB245424 | The pantries are heavy, so she wants it all assembled, and delivery we'll figure out next week. | assembled | delivery 150
# formal
 | Please add six W3042 and two W1842. | +6 W3042; +2 W1842 | +6 W1842
8 W1236 | Please reduce the W1236 cabinets by two. | =6 W1236 | =2 W1236
2 W2730; 2 W3030 | Please replace the two W2730 with two W2736. | =0 W2730; +2 W2736 | =0 W3030
name Ruth Abel; 2 B30; 1 SB36 | Please discard these cabinets and start over with four B27. The customer is still Ruth Abel. | start over; +4 B27 | clear name
 | Please add three SB33 at $365 each. | +3 SB33 @365 | +3 SB33 @1095
5 W3636 | Please price the W3636 at 295 dollars per cabinet. The deposit of 500 dollars was paid by check. | =5 W3636 @295 | discount $500
3 B09 | Please charge sales tax at seven percent. | tax 7% | discount 7%
3 DB30 | The entire order should be supplied assembled. | assembled | delivery 100
 | Please add two PB185424, unassembled, with delivery at 90 dollars. | +2 PB185424; unassembled; delivery 90 | assembly fee 90
name Walter Finn; phone 978-555-0107; 2 B24 | Please remove the customer's name from the quote, but leave the telephone number. | clear name | clear phone
4 B30 | The customer inquired about a discount. I informed her that we offer none. | - | discount 5%
3 B18 | Thank you, Mr. Bennett, it was a pleasure meeting you today. | - | then save copy
3 DB21 | Please prepare a picture of the quote. | then make picture | then create in Zoho
3 W3036 | Please apply six percent off and share the picture. | discount 6%; then share picture | discount $6
6 W1236 | Please price the W1236 at one hundred and forty-five dollars each. | =6 W1236 @145 | =6 W1236 @870
discount 10%; 5 DB24 | The manager suggested removing the discount. I have decided to keep it. | - | no discount
# dictated without punctuation
2 SB36 | it should be just one sb36 not two | =1 SB36 | =0 SB36
 | she has five windows but we only need three w1536 | +3 W1536 | +5 W1536
1 B18GC; 2 B18 | the trash can cabinet has to go the b18s are fine | =0 B18GC | =0 B18
1 SB36; 3 B24 | forget these cabinets start over with two v3021 | start over; +2 V3021 | +3 V3021
 | two b36 at three twenty each | +2 B36 @320 | +2 B36 @160
 | five w1230 for a thousand total so two hundred each | +5 W1230 @200 | +5 W1230 @1000
delivery 90; 3 B18 | delivery goes up to one fifteen its farther than i thought | delivery 115 | delivery 205
2 W3015 | delivery eighty five and ten percent off | delivery 85; discount 10% | discount $10
5 DB18 | assembled and the assembly fee is one ninety | assembled; assembly fee 190 | delivery 190
name Tom Kessler; 2 B24 | his number is seven eight one five five five oh one four two | phone 781-555-0142 | phone 781-555-0124
name Bill Hart; project Garage; 3 B36 | take garage off its not the project anymore | clear project | clear name
2 B30; 1 LS33 | she isnt sure about the lazy susan but leave it on | - | =0 LS33
5 B18 | add a hundred for delivery um actually make that eighty | delivery 80 | delivery 100
2 DB36 | ok make the picture so she can look at it here | then make picture | then create in Zoho
1 BBC42-18 | two b24 and then go to plandrel | +2 B24; then Plandrel | then save copy
4 B21 | the b21s are two sixty each and the old price was two ninety | =4 B21 @260 | =4 B21 @290
5 B24 | my last customer got fifteen percent off but that was the floor model | - | discount 15%
# clipped, typed
5 B24 | B24 to 3 | =3 B24 | +3 B24
2 DB24; 1 SB33; 4 BF3 | remove everything but the DB24s | =0 SB33; =0 BF3 | =0 DB24
1 B36; discount 10% | discount off, full price | no discount | discount 5%
4 W1230; delivery 120 | pickup. no delivery charge | delivery 0 | tax none
2 B12 | assembly fee 180 | assembly fee 180 | delivery 180
3 B18; name Lou Hayes; phone 508-555-0122 | take the phone off | clear phone | clear name
2 B36 | nice kitchen, this one | - | then make picture
2 B30; 1 LS36 | start over. 2 B24, 1 SB33 | start over; +2 B24; +1 SB33 | +2 SB33
# rambling, the customer standing there
 | we're just starting out, it's a laundry room, nothing fancy, so let's begin with two W2430s and one sink base, the thirty inch one, and we'll see from there | +2 W2430; +1 SB30 | +2 SB30
6 W1536; 2 W3636 | I had six of the W1536 on there, and looking at the window I think one of them has to come off, just the one, everything else is good | =5 W1536 | =1 W1536
 | okay so he needs four B15s and I told him he can have all four for eight hundred dollars, that's two hundred apiece, so put them in like that | +4 B15 @200 | +4 B15 @800
2 DB30; 2 W3030 | so with delivery it depends on the floor, it's the second floor with an elevator, so that's two hundred and twenty, and the normal sales tax like always | delivery 220; tax default | delivery 440
1 B36 | this is Linda Marsh by the way, she's here with her sister Carol who's helping with the colors, so put it under Linda's name, Linda Marsh | name Linda Marsh | name Carol Marsh
2 B30; 2 B24 | we were going to add two more of the B24s for the end there, but now that I see the drawing there's a radiator, so no, forget it, leave it all the way it is | - | +2 B24
1 B30; 2 W3030 | okay I think that's everything, they'd love to see what it looks like, so go ahead and make the picture for them | then make picture | then create in Zoho
# formal, typed
3 W3036 | Kindly increase the quantity of W3036 from three to five. | =5 W3036 | +5 W3036
4 W1842; 2 W3042 | Please replace the four W1842 with four W2142. | =0 W1842; +4 W2142 | +2 W2142
4 W3030; 1 SB33 | Please apply a discount of 12 percent to this quote. | discount 12% | discount $12
1 OVD3396 | Sales tax should be calculated at 7 percent. | tax 7% | discount 7%
4 B24; 1 SBA42 | Please quote these cabinets unassembled. | unassembled | tax none
3 B27; name R. Stone | Please use the existing Zoho customer Northgate Properties for this quote. | zoho Northgate Properties | project Northgate Properties
2 B36; 2 W3636 | The architect, Mr. Conrad Bell, proposed removing the W3636 cabinets. The customer declined. Please add one B36. | +1 B36 | =0 W3636
1 B33; 1 SB33 | Please save the picture of this quote. | then save picture | then share picture
# dictated, no punctuation
 | start with one sink base thirty six and four drawer base fifteens | +1 SB36; +4 DB15 | +1 DB15
4 BF3; 1 B36 | we only need one of those fillers so make the bf three just one | =1 BF3 | =3 BF3
1 W3036; 2 B30 | knock sixty dollars off the total | discount $60 | =2 B30 @60
1 SB30; delivery 125 | they are picking it up themselves so take the delivery off | delivery 0 | tax none
1 B36; 1 SB36 | the assembly fee is two hundred and forty dollars | assembly fee 240 | assembly fee 480
2 B24; name Jean Abbott; project Cabin | take the project name off the quote its not for the cabin anymore | clear project | clear name
4 B15 | hang on they are just looking at the door samples over there | - | then read back
2 B33; 3 W3330 | add one more b thirty three and then open it in plandrel | +1 B33; then Plandrel | then create in Zoho
# correcting himself, um and uh
 | okay uh five B15s and a, what's it called, a farm sink base, just one of those | +5 B15; +1 FSB36 | +5 FSB36
5 B12; 1 SB33 | we have too many B12s, um, take two off, so it'd be, yeah, three left | =3 B12 | =2 B12
1 OVD3384; discount 5% | um the five percent, that was for the other customer, so take the discount off here | no discount | discount $5
2 SB36 | no tax on this, um, yeah, no tax, and seventy-five for delivery | tax none; delivery 75 | delivery 175
3 W1836 | it's for Karen, uh, sorry, Kathy Brandt, Karen's the neighbor | name Kathy Brandt | name Karen Brandt
1 SB36; 3 B15 | take off the B15s, uh, actually never mind, leave them on | - | =0 B15
2 B30; 1 SB30 | make a picture, and, um, send it, no, don't send it yet, just make it | then make picture | then share picture
# thumbs on a phone, abbreviations and typos
2 W3336 | need 2 more w3336, so 4 tot | +2 W3336 | +4 W3336
1 SB30; 1 DB15 | sink base shld be a 36 not 30, sb36 instd of sb30 | =0 SB30; +1 SB36 | =0 DB15
2 SB36; 1 B18 | 6% disc pls | discount 6% | discount $6
2 DB12 | tax exmpt, got the cert | tax exempt | discount 10%
3 B15 | asmbly fee 75 total | assembly fee 75 | assembly fee 225
4 W3015; name Al Burke | wrong guy, its Al's bro Ray Burke | name Ray Burke | then save copy
1 OVD3390; 2 B24 | her dad wants the oven cab gone, she says no way. 1 more b24 tho | +1 B24 | =0 OVD3390
2 W2730; 1 LS33 | open in plandrel | then Plandrel | then create in Zoho
# chatty and polite to the assistant
1 SB33; 2 B15 | Thanks, that looks great. Just one more B15 if you don't mind, and then four of the BF6. | +1 B15; +4 BF6 | +1 BF6
2 W0942; 4 W1842; 1 CM4 | Would you kindly clear off both of the W0942s? Everything else can stay just as you have it. | =0 W0942 | =0 CM4
2 W3636; discount 15% | Oops, fifteen percent was too generous of me! Could you bring it down to ten? | discount 10% | discount 5%
1 B33; 2 W3330 | Could you put the usual sales tax on this one, please? And delivery will be eighty-eight dollars, thank you. | tax default; delivery 88 | tax 8.8%
2 B12; 1 SB36 | Let me introduce you to Mrs. Gloria Pruitt! Would you put her name on the quote? Gloria Pruitt, with two t's. | name Gloria Pruitt | then create in Zoho
3 B18; 1 LS33 | I was about to ask you for a delivery charge of eighty, but please forget I said anything! They're picking up. | - | delivery 80
1 FSB36; 3 B24 | Would you make a picture of this for me, please? Just for me to look at for now. | then make picture | then share picture
# telling what the customer said
2 B24 | Customer called back, he says he counted wrong and needs three more B24s. | +3 B24 | =3 B24
3 B30; 1 DB30; 1 SB33 | She says her mother is giving her an old dresser for that spot, so she doesn't need the DB30 any more. The B30s she still wants. | =0 DB30 | =0 B30
2 DB30 | He said he was told $465 for each DB30 last week. I checked and that's right, so put them at that. | =2 DB30 @465 | =2 DB30 @930
2 W3342; 2 B33 | He wants it brought to the house, and I quoted him $155 for delivery, which he's fine with, so put that on. | delivery 155 | assembled
4 B24; 4 W2430 | She first said she'd build them herself, but now she'd like them all assembled. | assembled | unassembled
2 B18; name Leo Hart | Leo says he has three jobs going and wants this one labeled Pine Road Duplex as the project. | project Pine Road Duplex | name Pine Road Duplex
4 W1836; 1 SB33 | She wanted to know if we also do countertops. I told her we don't. | - | then read back
3 B21; 1 SB36 | He gave me the go-ahead, so add the one extra B21 he wanted and create it in Zoho. | +1 B21; then create in Zoho | then share picture
# contractor on the job, blunt
1 SB36; 3 W3630 | Wall's longer than the plan says. Bump the W3630 up to four. | =4 W3630 | +4 W3630
3 W3036; 2 W1536 | Ceiling's higher than I figured. Trade the three W3036 for W3042. Don't mess with the W1536. | =0 W3036; +3 W3042 | =0 W1536
10 B30 | It's ten boxes, come on. You said eleven percent off for ten, so put it in. | discount 11% | discount 10%
8 B24; delivery 250 | I got my own truck. Kill the delivery charge. | delivery 0 | discount $250
3 DB36; assembly fee 300 | Three hundred to assemble three boxes? He says he'll do it for two. Assembly fee's two hundred. | assembly fee 200 | assembly fee 2
2 B12; 2 B27 | I'm already in your Zoho. Look for Brannigan and Sons and use that. | zoho Brannigan and Sons | project Brannigan and Sons
4 W2736 | The homeowner's been on my back for a discount all week. Not happening. Put one more W2736 on. | +1 W2736 | discount 10%
2 DB27; 2 B27 | Good to go. Create it in Zoho. | then create in Zoho | then save copy
# English is his second language
 | For this family I want four B18 and one lazy susan of 33. | +4 B18; +1 LS33 | +4 LS33
4 BF6; 3 B30 | Too much filler. From the four BF6 we keep only two. | =2 BF6 | =0 BF6
1 OVD3384; 1 B36 | He is good customer, so I make eighty-five dollars less on the total. | discount $85 | discount 85%
1 FSB36; 2 B18 | The tax for this one is six percent, and delivery is sixty dollars. | tax 6%; delivery 60 | delivery 6
2 B24; 1 SB36 | For assembly we take one hundred seventy dollars, please write this assembly fee. | assembly fee 170 | delivery 170
1 W3624; 2 B36 | We have already this customer in Zoho, Sunrise Dental. Use this one. | zoho Sunrise Dental | project Sunrise Dental
2 W2730; 2 B27 | Today is very cold in the shop, the heating is broken again. | - | then make picture
# clipped, typed
 | 3 DB24, 410 each | +3 DB24 @410 | +3 DB24 @1230
3 B18; 1 B36 | B18s out, B21s in, same count | =0 B18; +3 B21 | =0 B36
2 B30; 3 W3030 | 12% off | discount 12% | discount $12
4 B30 | delivery 125 | delivery 125 | assembly fee 125
6 W3036 | all assembled | assembled | assembly fee 200
2 B30; name Ray Costa | project Elm St Duplex | project Elm St Duplex | name Elm St Duplex
1 B24; delivery 130 | is delivery free over 5k? | - | delivery 0
1 OVD3390 | add TK8 x4, read back | +4 TK8; then read back | then share picture
# rambling, spoken
2 W3036 | You know how she wasn't sure about that wall over the desk, well, she's decided, she'd like three more of those W3036s on top of the two she has. | +3 W3036 | =3 W3036
2 DB30; 2 B30; 1 SB36 | I was looking at this with her over coffee and she really only wants drawers, so swap the two B30s for two more DB30s, the sink base is fine where it is. | =0 B30; +2 DB30 | =0 SB36
2 B30; 2 W3030 | Their budget is eight thousand, which is tight, so I said I'd knock a hundred dollars off and that's the best I can do. | discount $100 | discount $8000
3 V2421 | They're a school, well, a charter school, and they sent me the certificate this morning, so this one is tax exempt. | tax exempt | discount 10%
2 B27 | I've got a really nice lady here, Marjorie Finch, her neighbor Carol Beam sent her to us, so put Marjorie's name on the quote. | name Marjorie Finch | name Carol Beam
2 B30; 1 SB36; delivery 120 | Well, she asked whether we'd throw in free delivery and I told her we just can't do that this month, but she does want one more B30. | +1 B30 | delivery 0
4 W2736 | Gosh, it's been a long day, okay, before I let them go just read the whole thing back to me so I know it's right. | then read back | then create in Zoho
2 B12POUT; 1 B36 | She cooks a lot, Indian food mostly, so give her one more of those twelve inch spice pull-outs, that'll make three. | +1 B12POUT | +3 B12POUT
# formal
2 B24 | Please add three further B24 base cabinets to the two already quoted. | +3 B24 | =3 B24
1 BBC42-18; 1 LS36; 2 B30 | The blind corner base is no longer required. Please retain the lazy Susan. | =0 BBC42-18 | =0 LS36
3 B36; discount 15% | The promotional discount has expired. Please remove it from the quotation. | no discount | discount 10%
2 MDB30 | Please set the tax rate to seven percent. | tax 7% | discount 7%
3 B30 | The quotation is to be addressed to Mr. Henry Aldous. His architect, Ms. Jean Rowe, will be present at the meeting. | name Henry Aldous | name Jean Rowe
2 DB30 | The customer inquired about a trade discount. I explained that he does not qualify. Please add one DB30. | +1 DB30 | discount 10%
3 LS33 | Please apply a discount of five percent and then read the quotation back to me. | discount 5%; then read back | then share picture
# dictated, no punctuation
 | okay i need three drawer base twenty fours at four hundred ten dollars each | +3 DB24 @410 | +3 DB24 @1230
2 B18; 2 B30; 1 LS36 | take off both b eighteens and keep the b thirties | =0 B18 | =0 B30
4 B30 | give them fifteen percent off everything | discount 15% | discount 50%
5 W3036 | delivery is one hundred and thirty five dollars | delivery 135 | delivery 235
6 B30 | they want the whole thing assembled | assembled | assembly fee 120
2 B21; name Steve Rourke | the project is called maple avenue kitchen | project Maple Avenue Kitchen | name Maple Avenue
3 W3030 | do ten percent off no scratch that no discount just add one more w thirty thirty | +1 W3030 | discount 10%
3 SB33 | okay that is everything read it back to me | then read back | then save copy
# at the counter, the customer standing there
3 W3036 | Did you say five of the W3036? Five altogether, got it, so we make that five. | =5 W3036 | +5 W3036
4 W2142 | You only have space for three W2142s? Okay, down to three then. | =3 W2142 | =1 W2142
4 W3630 | So for you the W3630s are two hundred fifteen each, I'll put that in right now. | =4 W3630 @215 | =4 W3630 @860
3 B33 | And you have your resale certificate with you, perfect, so you're tax exempt. | tax exempt | tax 6.25%
2 B30; 1 SB33 | And your name was? Patricia Odom. Thank you Patricia, I'm Kevin by the way. Okay, the name is Patricia Odom. | name Patricia Odom | name Kevin
2 B30 | Two more B30s? Oh, just one more. Okay, one more B30. | +1 B30 | +2 B30
2 DB36; 1 LS33 | Let's go over it together one more time, read it back for us please. | then read back | then share picture
# typed in a hurry
 | pls add 4 b36 n 3 w3636 thx | +4 B36; +3 W3636 | +4 W3636
3 B09; 1 B36 | tkae off the b09s, keep b36 | =0 B09 | =0 B36
2 B30; 2 B33 | 6% dicount | discount 6% | discount $6
7 W3030 | delivry 160 | delivery 160 | discount $160
5 B30 | asembled pls | assembled | assembly fee 100
3 B24; name Greg Tolman; phone 857-555-0133 | name shd be Craig Tolman not Greg | name Craig Tolman | clear phone
2 B12; delivery 120 | did he pay 4 delivery last time? | - | delivery 0
1 FSB36 | add 2 BF3 n then read it bck | +2 BF3; then read back | then create in Zoho
# plain words, English learned later
2 W3042 | W3042, before was two, now must be four. | =4 W3042 | +4 W3042
5 W3030 | One W3030 is too much, so please only four. | =4 W3030 | =1 W3030
4 B21 | For B21 the price is two hundred ninety for one piece. | =4 B21 @290 | =4 B21 @1160
1 V2421 | Is for a church, they don't pay tax, they are exempt. | tax exempt | tax 6.25%
2 SB36 | For assembly we take eighty dollar, one time. | assembly fee 80 | assembly fee 160
2 DB18 | He is already customer in Zoho, please use Silver Birch Interiors. | zoho Silver Birch Interiors | project Silver Birch
4 W2736 | His friend got fifteen percent in other shop, but we don't do this. | - | discount 15%
# chatty, to the app as to a colleague
 | Hey, can you throw in three B27s and a sink base, the SB30? You're a star. | +3 B27; +1 SB30 | +3 SB30
2 GH30; 3 W3018; 1 B36 | Can you lose the stemware holders? They don't even drink, ha. Everything else is great. | =0 GH30 | =0 W3018
3 SB33 | Be nice to them and take eleven percent off, would you? | discount 11% | discount $11
4 W3336; 4 B33 | Pop a hundred and forty-five on there for delivery, please. | delivery 145 | assembly fee 145
5 DB18 | They'd love to have it all assembled, can you set that up? | assembled | assembly fee 100
3 B18; name Oscar Lund; phone 617-555-0119 | Oscar got a new number, can you change it to 617-555-0191? | phone 617-555-0191 | clear name
2 B30; 1 LS36 | Can you make the delivery a hundred? Oh, hold on, they're picking it up, forget the delivery. Just one more B30 then. | +1 B30 | delivery 100
1 MDB30; 3 B24 | Let's add one more B24 and then open it in Plandrel, please. | +1 B24; then Plandrel | then create in Zoho
# dictated, um and uh, putting oneself right
4 W3030 | the w thirty thirties um make those uh six no sorry five make it five | =5 W3030 | =6 W3030
2 W2430; 1 WMC2730 | swap the uh microwave cabinet for um a w twenty seven thirty and leave the others | =0 WMC2730; +1 W2730 | =0 W2430
4 W3642 | the w thirty six forty twos are um two sixty each now yeah two hundred sixty | =4 W3642 @260 | =4 W3642 @1040
4 B24 | theyre um what do you call it tax exempt yeah tax exempt | tax exempt | discount 10%
5 B36 | the assembly fee is um two hundred no two hundred and ten | assembly fee 210 | assembly fee 200
2 SB30 | use uh the zoho customer um copper kettle homes | zoho Copper Kettle Homes | project Copper Kettle Homes
1 OVD3384 | uh can you um read it back to me please | then read back | then create in Zoho
# a contractor on the job, room by room
 | Kitchen, left wall, three B24 and one LS36. Island, two DB30. | +3 B24; +1 LS36; +2 DB30 | +3 DB30
3 B36; 2 B18; 1 SB36 | Plumber moved the drain, so the SB36 turns into an SB33. Rest of the run stands. | =0 SB36; +1 SB33 | =0 B36
8 B30; 8 W3030 | Eight kitchens' worth of work from me this year, so we said eighteen percent off. | discount 18% | discount 8%
6 B24; 4 W2430 | Drop it at the site, two twenty-five for delivery like last time. | delivery 225 | assembly fee 225
12 B30 | No time to build boxes on this one, send them all assembled. | assembled | delivery 100
2 DB21; name Judith Crane; phone 617-555-0155 | Don't print her phone on there, she's private. Name's fine. | clear phone | clear name
2 W3615; 3 B36 | I figured four B36 for the back wall, then I measured. Leave it at three. | - | =4 B36
3 DB18; 1 LS33 | One more DB18 for the mudroom and save a copy. | +1 DB18; then save copy | then create in Zoho
# with a customer waiting, cabinets by their width
2 B30; 1 B36 | drop the 36 | =0 B36 | =0 B30
2 B30; 1 B36 | swap the 36 for a lazy susan | =0 B36; +1 LS36 | =0 B30
2 B30; 1 B36 | the 36 should be a sink base | =0 B36; +1 SB36 | =0 B30
2 B30; 1 B36 | make the 30s 33s | =0 B30; +2 B33 | =0 B36
3 B24; 1 B33 | the 24s should be 27s | =0 B24; +3 B27 | =0 B33
2 B30; 1 B36 | the 36 is 150 | =1 B36 @150 | =0 B36
2 B30; 1 B15; discount 15% | drop the 15 percent | no discount | =0 B15
2 B30; 1 B36 | he needs it by the 15 | - | +1 B15
2 B30; 1 W3030; 1 W1830 | he only wants the bases now | =0 W3030; =0 W1830 | =0 B30
3 B36; 2 W3030 | drawers instead | =0 B36; +3 DB36 | =0 W3030
3 B36; discount 15% | no, back to ten | discount 10% | discount 5%
4 B30 | half of them should be b33 | =2 B30; +2 B33 | =0 B30
 | two 24 drawer bases | +2 DB24 | +24 DB24
 | one 36 sink two 18 drawers | +1 SB36; +2 DB18 | +18 DB18
 | 2 30s 1 36 | +2 B30; +1 B36 | +36 B30
 | one sink base, the 33, and two b15 | +1 SB33; +2 B15 | +2 SB33
2 B30 | put em together | assembled | unassembled
2 B30 | no she wants them unassembled | unassembled | assembled
2 B30 | put it on the Acme Builders account | zoho Acme Builders | zoho Acme Roofing
# putting one of several things right
 | two B24, delivery 150, sorry, three B24 | +3 B24; delivery 150 | +2 B24
 | three B30 and a B12, actually make it two B30 | +2 B30; +1 B12 | +3 B30
 | four w3030, ten percent off, wait, five w3030 | +5 W3030; discount 10% | +4 W3030
 | name is Dana Whitlock, two b36, actually it's Dana Whitlow | name Dana Whitlow; +2 B36 | name Dana Whitlock
 | six b30 and assembly fee 200, hold on, only four b30 | +4 B30; assembly fee 200 | +6 B30
 | two db24, one ls33, free delivery, oh and actually three db24 | +3 DB24; +1 LS33; delivery 0 | +2 DB24
 | delivery one fifty assembly fee two hundred no delivery one eighty | delivery 180; assembly fee 200 | delivery 150
 | ten percent off delivery 90 actually eight percent off | discount 8%; delivery 90 | discount 10%
 | Two B24 at 210, one SB36 at 300. Sorry, the B24 is 220. | +2 B24 @220; +1 SB36 @300 | +2 B24 @210
 | Name's Paul Renner, project Cedar Hill, two B30. Oh wait, Paula Renner. | name Paula Renner; project Cedar Hill; +2 B30 | name Paul Renner
 | Phone 617-555-0111, name Kim Soto, sorry, phone 617-555-0112 | phone 617-555-0112; name Kim Soto | phone 617-555-0111
 | Two B30, share the picture, no, three B30. | +3 B30; then share picture | +2 B30
 | two b30, a b15, a b18, sorry, b21 instead of the b15 | +2 B30; +1 B18; +1 B21 | +1 B15
2 B30; 1 W3030; 3 B12 | take off the b30s and the w3030, no, not the w3030, the b12s | =0 B30; =0 B12 | =0 W3030
2 B30; 3 B12; delivery 100 | drop the delivery, one more b30, no, keep the delivery | +1 B30 | delivery 0
 | two b30, one b12, actually another b12 too | +2 B30; +2 B12 | +3 B30
 | two b30 for the left wall, two b24 for the right, hang on, three b30 on the left | +3 B30; +2 B24 | +2 B30
 | create it in zoho and send him the picture, actually don't create it yet | then share picture | then create in Zoho
 | delivery 150, two b30, no, 160 for delivery | +2 B30; delivery 160 | delivery 150
 | two drawer bases 24, one sink base 36, delivery 80, sorry, three drawer bases | +3 DB24; +1 SB36; delivery 80 | +2 DB24
phone 617-555-0100 | his phone's not right, it's 617-555-0109 | phone 617-555-0109 | clear phone
 | four b18 at one eighty, delivery sixty, no wait, one ninety for the b18s | +4 B18 @190; delivery 60 | +4 B18 @180
2 B24; 1 SB33; 3 W2430 | no more than two W2430, the vent's in the way | =2 W2430 | =0 W2430
 | three BF3, two BF6, crown molding, four of those, and sorry, two BF3 | +2 BF3; +2 BF6 | +3 BF3
 | two db18 delivery 90 text him the picture no don't text it | +2 DB18; delivery 90 | then share picture
 | for Greg Haines, four b30, oh sorry, that's Craig Haines | name Craig Haines; +4 B30 | name Greg Haines
name Tom Reed; project Barn | the project isn't Barn, it's Barnstable Cottage | project Barnstable Cottage | name Barnstable Cottage
3 B30 | add a b30. no, forget it | - | +1 B30
# saying why
2 B24 | replace the B24s with B27s, they don't fit | =0 B24; +2 B27 | +4 B27
3 B30; discount 10% | lose the discount, boss said no | no discount | discount 5%
2 B24; 1 SB36 | take off the B24s, not in the budget | =0 B24 | =0 SB36
2 B24; delivery 90 | remove the delivery, they said no to that | delivery 0 | =0 B24
2 B24; 2 B30 | change one of the b24s to a b30, two of them won't fit | =1 B24; +1 B30 | =0 B24
# short, at the counter
2 B30; 2 W3030 | make it four B30s | =4 B30 | =0 W3030
2 B30 | delivery is 199 dollars and 50 cents | delivery 199.50 | delivery 199
2 B30; delivery 150 | drop delivery down to 99 | delivery 99 | delivery 0
2 B30; delivery 150; assembly fee 200 | take off both fees | delivery 0; assembly fee 0 | discount $200
3 B36 | they do not need assembly | unassembled | assembled
2 B30 | 45 dollars 50 for delivery | delivery 45.50 | delivery 45
2 B30; 2 W3030; 1 SB36 | make that one b30 and one w3030 | =1 B30; =1 W3030 | =0 SB36
 | two B30s, he might want a third but don't add it | +2 B30 | +3 B30
 | add a b12, she asked about delivery and I told her 85 | +1 B12; delivery 85 | +85 B12
2 B30; discount 5% | 10 percent off, not the 5 percent discount | discount 10% | no discount
# words that name an item in part, or misheard
 | W3036 two. W3018 one. Crown, the 4 inch, five. | +2 W3036; +1 W3018; +5 CM4 | +5 CM2
 | please to put three base cabinet thirty-three and one lazy suzan thirty-six | +3 B33; +1 LS36 | +3 SB33
 | add to be thirties and a sink base thirty sicks | +2 B30; +1 SB36 | +1 SB30
 | requesting one each sink base three-three, two each base one-eight | +1 SB33; +2 B18 | +1 SB36
2 W2430; 2 W3030 | kill the thirties | =0 W3030 | =0 W2430
 | B27 (2), W2730 (2), TK8 (3) | +2 B27; +2 W2730; +3 TK8 | +27 B27
 | Building 4, twelve units, each gets one SB30 and two B18 | +12 SB30; +24 B18 | +1 SB30; +2 B18
# a verb or a word that nobody listed
2 TK8; 1 B30 | Belay the toe kick | =0 TK8 | =4 TK8
4 W1836 | Heave one overboard. | =3 W1836 | =0 W1836
2 LS36 | one's enough | =1 LS36 | =0 LS36
3 DB36 | his wife done measured it with a yardstick. Ain't but room for two. | =2 DB36 | =0 DB36
 | trucking, 95 | delivery 95 | assembly fee 95
 | fifty bucks delivery and don't bother putting them together | delivery 50; unassembled | assembled
# a no that is about what was said before it, or about something else
 | Customer was asking for discount of fifteen percent, same I have declined politely | - | discount 15%
 | 5 percent off if he signs by friday so dont put it in yet | - | discount 5%
 | The quote goes under the sister's name after all, that's Joanne Albright, since Peg is moving and doesn't want the mail | name Joanne Albright | name Peg
 | the name's DeShawn Pope, like the pope. not the pope | name DeShawn Pope | -
# names said apart, and names of others
 | it's under Castellano, Rita, party of six | name Rita Castellano | name Castellano Party
 | Customer is Delgado, first name Irene. | name Irene Delgado | project Delgado
 | Is this thing on? Harold? Hello? | - | name Harold
# what the quote has says what is meant
4 W3630 | they'd like two more of those nice wall cabinets | +2 W3630 | +2 W3030
1 LS36 | I should have asked for the 33 inch one instead | =0 LS36; +1 LS33 | +1 B33
1 B24 | otro igual | +1 B24 | +1 DB24
3 W3030; 1 W3018 | scratch the short one over the hood, he's putting in a chimney | =0 W3018 | =0 W3030
2 W3030; 2 W3036 | Would you kindly remove the two taller wall cabinets? | =0 W3036 | =0 W3030
2 B30; discount 15% | fifteen's crazy, give him eight | discount 8% | =8 B30
2 B30; 2 SB36 | I typed two sink bases and it's one | =1 SB36 | =0 SB36
# a size and a kind that were said apart
 | throw in 2 of those spice pullout thingys the 9 inch ones | +2 B09POUT | +2 B09
 | two wall cabinets, 30 wide and 36 high | +2 W3036 | +2 W3030
 | W362424 on top and a fridge panel left and right | +1 W362424; +2 FRIDGE PANEL 3096 | +1 FRIDGE PANEL 3096
2 V3021 | she'd like a 36 sink vanity in place of one of the 30s | =1 V3021; +1 V3621 | =0 V3021
1 FSB36; 2 W2142 | The farm sink, it is too expensive for her, we retire it | =0 FSB36 | =0 W2142
# what only sounds like a no, a yes or a wish
2 W3030 | the volunteers want to put the cabinets together themselves, isn't that sweet | unassembled | assembled
2 W3030 | between us he's broke, so skip the assembly, he can do it himself | unassembled | assembled
2 W3030 | The cabinets should arrive assembled, if that is not too much trouble. | assembled | unassembled
 | CM4, five lengths. The light rail was vetoed. | +5 CM4 | +5 LRM8
 | Should delivery come to more than 200 dollars she would rather collect the goods herself. | - | delivery 200
2 B24; phone 617 555 0101 | The telephone number is from his old firm, please delete. | clear phone | clear name
 | Change the project from Summer Kitchen to Guest House | project Guest House | project Summer Kitchen
# what is said beside its thing counts
2 B30; delivery 150 | take the delivery fee off, they're picking up | delivery 0 | =0 B30
2 B30 | drop the price of the B30s to 140 | =2 B30 @140 | =0 B30
3 DB18 | the DB18s are 235 each | =3 DB18 @235 | =1 DB18
1 SB30 | tax ex, gave me the cert | tax exempt | tax none
1 SB30 | proj Unit 4B | project Unit 4B | name Unit 4B
5 B24; 2 W2430 | The B24s are 189.50, not whatever that says. | =5 B24 @189.50 | =2 W2430 @189.50
1 B09POUT; 1 B18 | spice pull-out should be the 12 | =0 B09POUT; +1 B12POUT | =0 B18; +1 B12
12 W3030; 8 W3630 | Strike the 3030s. Replace with 3036, same count. | =0 W3030; +12 W3036 | =0 W3630
1 LS33 | wait do we charge for sample doors | - | +1 SAMPLE DOOR
# every day, and in the corpus of nobody until now
 | three B24 for 570 | +3 B24 @190 | +3 B24 @570
2 B30 | both B30 for 300 | =2 B30 @150 | =2 B30 @300
 | 8 boxes at 25 for assembly | assembly fee 200 | assembly fee 25
 | two B30 and three B36 at 200 each | +2 B30 @200; +3 B36 @200 | +2 B30 @400
2 B30 | 7 off every cabinet | =2 B30 @70 | discount $7
2 B30 | bring the B30s down by 7 | =2 B30 @70 | =2 B30 @7
2 B30; delivery 80 | about the delivery, waive the fee | delivery 0 | =0 B30
2 B30; delivery 90 | delivery: none | delivery 0 | =0 B30
3 B30 | replace the B30s, B33 | =0 B30; +3 B33 | =3 B30 @33
1 PB185424; 2 B30 | do it without the pantry | =0 PB185424 | =0 B30
2 B30 | if he takes ten, we'd do five off | - | discount 5%
 | my name is Sam, I'm ordering for Pat Lee | name Pat Lee | name Sam
2 B30; 3 W3036 | everything's fine except we need one more B30 | =3 B30 | =0 B30
2 B30; 3 W3036; delivery 100 | get the delivery off there | delivery 0 | =0 B30
2 B30; 1 SB36 | take off the sink base, actually take off the B30s | =0 B30 | =0 SB36
 | two B30 and a B18, no, two B18 | +2 B30; +2 B18 | +1 B18
# a size that was said is the one that comes
 | an oven cabinet, the double, 33 by 90 | +1 OVD3390 | +1 OVD3396
 | she needs a vanity, it's the thirty by twenty one | +1 V3021 | +1 V3621
2 W1230 | those 12s should be 42 tall | =0 W1230; +2 W1242 | +2 W1236
2 W3030; 1 W1830 | change the 18 to a 15 | =0 W1830; +1 W1530 | +1 W1536
3 W3042; 2 W1842 | they want 36 high not 42 on all of them | =0 W3042; =0 W1842; +3 W3036; +2 W1836 | +3 W3636
2 B30 | a sink base for a 33 inch sink | +1 SB36 | +2 SB36
 | three drawer bases: 18, 24 and 30 | +1 DB18; +1 DB24; +1 DB30 | +3 DB18
 | two uppers, a 30 and a 36, both 42 high | +1 W3042; +1 W3642 | +3 W3042
4 B30 | fillers, 4 of the 3 inch base and 2 of the 3x30 wall | +4 BF3; +2 WF3 30 | +3 BF3; +2 WF3 36
2 B36; 1 W3036 | for more of the W thirty thirty sixes | +4 W3036 | =4 W3036
# as many as there are of something else, and a story that ends in a request
2 B30 | the b33 instead of the b30 | =0 B30; +2 B33 | +2 B36
2 B24; 1 SB36 | two trays in each b24 | +4 ROLL-OUT24 | +2 ROLL-OUT24
4 B30; 2 W3030 | one roll out for each of the b30s | +4 ROLL-OUT30 | +1 ROLL-OUT30
2 B30 | they sent their certificate, mark them tax exempt | tax exempt | tax default
2 B30 | two b30 at one fifty apiece | =2 B30 @150 | =2 B30 @1.50
3 W3036 | and two dee bee thirty sixes | +2 DB36 | +2 B36
3 B18 | make one of the 18s a trash can base | =2 B18; +1 B18GC | =0 B18
2 B15; 1 B12POUT | he said the 9 spice not the 12 | =0 B12POUT; +1 B09POUT | +1 B09
2 B30; 1 W3036 | two more of the 30 bases | +2 B30 | +2 W3036
# another item fits the words better
3 W3036 | and crown, the cm4, six of them | +6 CM4 | +6 CM2
2 B33; 1 SB33 | the sink base has to be a thirty | =0 SB33; +1 SB30 | +1 B30
2 B36; 1 DB15 | make that drawer base an 18 | =0 DB15; +1 DB18 | +1 B18
1 V3621; 1 VSD1221 | they'd like the 30 vanity instead of the 36 | =0 V3621; +1 V3021 | +1 V2421
2 B30 | light rail, the traditional one, eight pieces | +8 TLR8 | +8 LRM8
 | two vanities, the 30 by 21 sink ones | +2 V3021 | +2 VSD3021L
2 B30 | one over the fridge, thirty six wide, eighteen high, twenty four deep | +1 W361824 | +1 W3618
1 SB36; 2 B24 | he wants the farm sink instead of the sb36 | =0 SB36; +1 FSB36 | +1 SB33
 | two base thirties three base eighteens and one sink base | +2 B30; +3 B18; +1 SB36 | +2 B18
3 B30; 1 B27 | scratch the twenty-seven | =0 B27 | =0 B30
2 B30 | one more 30 and two base fillers, the 3 inch | +1 B30; +2 BF3 | +2 BF6
2 SIDE PANEL 3696; 1 W3030 | we only need one side panel, the other side's a wall | =1 SIDE PANEL 3696 | =1 W3030
# the reason beside a request, and a rate in the place of the usual one
3 B30 | take fifteen percent off everything, we've sold him a kitchen three times | discount 15% | discount 3%
2 B30; 1 SB36 | Tax for her is 6.35 percent. | tax 6.35% | tax default
2 B30 | tax is seven no hang on seven point three five | tax 7.35% | tax 7%
3 B30; 1 SB33 | two more of those sink base thirty threes, no sorry, just one more | +1 SB33 | +2 SB33
3 B18; 2 B24 | roll out trays for the eighteens one each | +3 ROLL-OUT18 | +1 ROLL-OUT18
1 SB36; 2 DB30 | one of the drawer bases needs to be a 24, the oven doesn't fit otherwise | =1 DB30; +1 DB24 | =0 DB30
 | 1 touch up kit, he pays 30 for it | +1 TOUCHUP KIT @30 | delivery 30
3 W3030; 2 B30 | he wants 36 high on the uppers | =0 W3030; +3 W3036 | +3 W3630
1 W1842; 1 WDC244212 | a glass door for the diagonal one | +1 WDCG2442 | +1 WG1842
 | five base cabinets: 12, 15, 18, 24, 30 | +1 B12; +1 B15; +1 B18; +1 B24; +1 B30 | +5 B12
2 B18; 1 SB33 | drop one of the 18s and put in a trash cabinet | =1 B18; +1 B18GC | =0 B18
# a tester
2 B30; 1 PB185424 | put a b24 instead of the pantry | =0 PB185424; +1 B24 | -
2 B30; 1 PB185424 | she wants two b24 instead of the pantry | =0 PB185424; +2 B24 | -
2 B30; 1 B36 | two b18 instead of the b36 | =0 B36; +2 B18 | -
2 B30; 1 W3030 | two w1530 instead of the w3030 | =0 W3030; +2 W1530 | -
2 B30; 1 TK8 | he doesn't want toe kick | =0 TK8 | -
2 B30; 1 TK8 | we don't need toe kick | =0 TK8 | -
2 B30; 1 PB185424 | no need for the pantry | =0 PB185424 | -
2 B30; 1 W3030 | she wants the bases but not the uppers | =0 W3030 | -
# dictated, with spaces in the SKUs
2 B30; 1 W3030 | b 30 at 150, w 3030 at 45 | =2 B30 @150; =1 W3030 @45 | =2 B30 @45; =1 W3030 @150
2 B30 | make the b thirty one fifty | =2 B30 @150 | =2 B30 @30
2 B30 | make the b thirty one hundred and fifty | =2 B30 @150 | =2 B30 @30
2 B30 | b thirty three hundred | =2 B30 @300 | =2 B30 @33
 | two b 30s at 140 and a 36 vanity at 210 | +2 B30 @140; +1 V3621 @210 | +2 B30 @210; +1 V3621 @140
 | w 36 24 24 at 99 each | +1 W362424 @99 | +1 W362424 @24
 | w 36 24 24 percent off | +1 W3624; discount 24% | +1 W3624 @24
 | b 30 fifteen percent off | +1 B30; discount 15% | +1 B30; discount 30%
 | 30 b 12 at 80 | +30 B12 @80 | +30 B12 @12
 | 2 b 30 3 w 30 30 1 s b 36 | +2 B30; +3 W3030; +1 SB36 | +2 B30 @3
 | w thirty thirty forty five dollars | +1 W3030 @45 | +1 W3030 @30
 | w thirty six twenty four twenty four at ninety nine | +1 W362424 @99 | +1 W362424 @24
 | double you thirty thirty at 45, dee bee 24 at 180 | +1 W3030 @45; +1 DB24 @180 | +1 W3030 @180; +1 DB24 @45
 | 3 d b 24 at 180 each delivery 90 | +3 DB24 @180; delivery 90 | +3 DB24 @90; delivery 24
 | a 36 base 150 | +1 B36 @150 | +1 B36 @36
 | b twenty ones at 130 | +1 B21 @130 | +1 B21 @20
 | w d c 24 30 12 for 210 | +1 WDC243012 @210 | +1 WDC243012 @24
2 B30; 1 W3030 | take the b 30 off and make the w 30 30 55 | =0 B30; =1 W3030 @55 | =0 W3030; =2 B30 @55
2 B30 | b 30 should be 160 not 150 | =2 B30 @160 | =2 B30 @150
2 B30 | take 30 off the b 30 | =2 B30 @47 | =2 B30 @30
 | project lot b 12, two b 30 | +2 B30; project Lot B 12 | +2 B30 @12
 | b 30: 150; w 30 30: 45 | +1 B30 @150; +1 W3030 @45 | +1 B30 @45; +1 W3030 @150
 | b 30 1,250 | +1 B30 @1250 | +1 B30 @30
 | phone 617 555 0134 b 30 at 150 | +1 B30 @150; phone (617) 555-0134 | +1 B30 @30
 | vsd 36 21 at 410 | +1 VSD3621L @410 | +1 VSD3621L @36
 | w 30 3 b 12 at 80 | +1 W3030; +3 B12 @80 | +3 B12 @12
2 B30; 1 W3030 | b 30 at 150 w 30 30 at 45 | =2 B30 @150; =1 W3030 @45 | =2 B30 @45; =1 W3030 @150
 | b30 200 b36 220 | +1 B30 @200; +1 B36 @220 | +1 B30 @220; +1 B36 @200
 | a b 30 for 150 a w 30 30 for 99 and a pantry for 600 | +1 B30 @150; +1 W3030 @99 | +1 B30 @99; +1 W3030 @150
 | w3030 at 45 b30 at 150 | +1 W3030 @45; +1 B30 @150 | +1 W3030 @150; +1 B30 @45
 | deliver it to 24 main st for 85, 2 b 30 at 150 | +2 B30 @150; delivery 85 | +2 B30 @85; delivery 150
 | 4 b 30 120 delivery | +4 B30; delivery 120 | +4 B30 @120
 | room 12 gets a b 30 and room 14 a b 36 at 150 | +1 B30; +1 B36 @150 | +1 B36 @14
2 B30 | b 30 down 10 | =2 B30 @67 | =2 B30 @30
# the SKU of one cabinet, and the name of another
 | b 9 pull out at 130 | +1 B09POUT @130 | +1 B09POUT @9
 | b 18 trash can at 230 and a b 30 at 150 | +1 B18GC @230; +1 B30 @150 | +1 B18GC @150; +1 B30 @230
2 B18; 1 B18GC | take off the b 18 trash | =0 B18GC | =0 B18
2 B18; 1 B18GC | make the b 18 trash 230 | =1 B18GC @230 | =2 B18 @230
 | b 36 sink base at 250 | +1 SB36 @250 | +1 SB36 @36
1 B36; 1 LS36 | take the corner b36 off | =0 B36 | =0 LS36
1 B30; 1 DB30 | b30 drawer base at 290 | =1 DB30 @290 | =1 B30 @290
# an initial before a count or an amount
 | for Maria W 2 b30 | +2 B30; name Maria W | -
 | Tom B 2 b30 | +2 B30; name Tom B | -
 | for Maria W 30 b12 at 80 | +30 B12 @80; name Maria W | +30 B12 @30
2 B30 | it's for Tom B 617-555-0134 | name Tom B; phone (617) 555-0134 | -
2 B30 | Maria B 10% off | name Maria B; discount 10% | discount 15%
2 B30 | delivery to building w 90 | delivery 90 | discount 90
2 B30 | give james b 15 off and delivery 60 | discount 15; delivery 60 | discount 60; delivery 15
2 B30 | grade b 20 off | discount 20 | delivery 20
2 B15; 1 B30 | take the b 15 off | =0 B15 | discount 15
 | 3 b 24 assembly 25 each | +3 B24; assembly fee 75 | assembly fee 24
# prices without a comma between them, and small ones
2 B30; 1 W3030 | b 30 at one fifty w 30 30 at forty five | =2 B30 @150; =1 W3030 @45 | =2 B30 @45; =1 W3030 @150
1 B30; 1 B24; 1 SB36 | b 30 at one fifty b 24 at one twenty sb 36 at two ten | =1 B30 @150; =1 B24 @120; =1 SB36 @210 | =1 B30 @120; =1 B24 @210; =1 SB36 @150
1 B24; 1 W3030 | b 24 120 w 30 30 50 | =1 B24 @120; =1 W3030 @50 | =1 B24 @50; =1 W3030 @120
 | 2 b30 at 150 3 b36 at 200 | +2 B30 @150; +3 B36 @200 | +2 B30 @200; +3 B36 @150
 | c m 4, 8. b thirty, 275. | +1 CM4 @8; +1 B30 @275 | +1 B30 @8
2 B30 | b30s, 4 | =4 B30 | =2 B30 @4
# prices with a count after them
1 B30 | b 30 at 150 times two | =2 B30 @150 | =1 B30 @300
 | b30 150 x 2 | +2 B30 @150 | +2 B30 @300
 | b30 at 150 x2, w3030 at 45 x3 | +2 B30 @150; +3 W3030 @45 | +2 B30 @45; +3 W3030 @150
# all in one breath, without a comma
3 B30 | delivery 150 two more b30 | delivery 150; +2 B30 | delivery 152
3 B30 | ten percent off one more b30 assembly fee two hundred one more b24 | discount 10%; assembly fee 200; +1 B30; +1 B24 | assembly fee 201
3 W3036 | delivery ninety two b30 | delivery 90; +2 B30 | delivery 92
 | two b24 150 delivery 90 | +2 B24 @150; delivery 90 | delivery 150
3 B30; delivery 150 | waive the delivery two more b24 | delivery 0; +2 B24 | delivery 2
3 B30 | ten percent off assembly fee 200 | discount 10%; assembly fee 200 | assembly fee 10
3 W3036; 3 B30; discount 10%; delivery 150 | start over but keep the discount three w3030 | start over; +3 W3030 | no discount
3 W3036; 3 B30; delivery 150 | new quote no delivery three w3030 | start over; +3 W3030; delivery 0 | delivery 3
3 W3036; discount 10% | clean slate no uppers don't touch the discount two b24 | start over; +2 B24 | no discount
3 W3036; 3 B30 | keep his cabinets no new quote just two more b24 | +2 B24 | start over; +2 B24
3 W3036; delivery 150 | keep the delivery and keep the uppers a new quote is too much work | - | start over
3 W3036; 3 B30; delivery 150 | everything assembled no delivery | assembled; delivery 0 | unassembled
 | two b18 assembled no tax | +2 B18; assembled; tax none | unassembled
3 B30; assembly fee 100 | rta no assembly fee | unassembled; assembly fee 0 | assembled
3 B30; 4 CM4 | everything assembled no crown | assembled; =0 CM4 | unassembled
3 B30; 4 CM4 | no crown everything assembled two more b30 | =0 CM4; assembled; +2 B30 | unassembled
3 B30; delivery 150 | not assembled no delivery | unassembled; delivery 0 | assembled
3 B30; delivery 150 | assembled no he changed his mind | - | assembled
3 B30; delivery 150 | no delivery date yet two b24 | +2 B24 | delivery 0
3 B30 | add tax no delivery | tax default; delivery 0 | tax none
3 B30; delivery 150; assembly fee 100 | no delivery or assembly fee tax exempt | delivery 0; assembly fee 0; tax exempt | tax default
3 B30 | tax exempt start over two b24 | tax exempt; start over; +2 B24 | tax none
3 B30 | no tax 15 percent off make a picture | tax none; discount 15%; then make picture | no discount
3 B30; name Dan Smith | same kitchen for the neighbor joan reed | name Joan Reed | project Joan Reed
3 B30; name Dan Smith | new quote for the builder joan reed two b24 | start over; name Joan Reed; +2 B24 | clear name
3 B30; name Dan Smith | change it to his sister in law joan reed | name Joan Reed | clear name
3 B30; name Dan Smith | not for the neighbor joan reed | - | name Joan Reed
3 B30; name Dan Smith | if it's late they should ask for the contractor joan reed | - | name Joan Reed
3 B30; name Dan Smith | put joan reed on it delivery 80 | name Joan Reed; delivery 80 | clear name
3 B30; name Dan Smith | put joan reed in charge of the delivery | - | name Joan Reed
# one verb at the end, for all before it
3 W3036; 2 W1836; 4 CM4; 3 B30 | uppers and crown out | =0 W3036; =0 W1836; =0 CM4 | =0 B30
3 B30; 2 B24; 4 CM4; 3 TK8 | crown, toe kick and b24s out please | =0 CM4; =0 TK8; =0 B24 | =0 B30
3 B30; 2 B24; 4 CM4 | two b36 and crown out | +2 B36; =0 CM4 | =0 B24
3 B30; 2 B24; 4 CM4 | crown goes, b24s and b30s stay | =0 CM4 | =0 B24
3 B30; 2 B24; 4 CM4 | keep the b24s and crown out | =0 CM4 | =0 B24
3 B30; 2 B24; 4 CM4 | don't take the b24s off | - | =0 B24
# trim by its common name
3 B30; 4 CM4; 3 TK8 | no trim | =0 CM4; =0 TK8 | =0 B30
3 B30; 4 CM4; 3 TK8; 1 BF3 | take the trim off keep the filler | =0 CM4; =0 TK8 | =0 BF3
3 B30; 4 CM4; 3 TK8 | no crown, the other trim stays | =0 CM4 | =0 TK8
# the same cabinet in two colors
1 SB36; 1 SB36_NS; 3 B30 | take the white one off | =0 SB36 | =0 SB36_NS
1 SB36; 1 SB36_NS; 3 B30 | the navy one can go | =0 SB36_NS | =0 SB36
1 SB36; 1 SB36_NS; 3 B30 | remove the white one | =0 SB36 | =0 B30
2 B18; 2 B24_NS; 1 DB30_NS; 1 TK8_NS | the navy stuff goes | =0 B24_NS; =0 DB30_NS; =0 TK8_NS | =0 B18
# a whole place is called off
2 W3036; 2 B18; 2 B24_NS; 1 DB30_NS; 1 TK8_NS | take the island out | =0 B24_NS; =0 DB30_NS; =0 TK8_NS | =0 W3036
2 W3036; 2 B18; 2 B24_NS; 1 DB30_NS | she doesn't want the island keep the b18s | =0 B24_NS; =0 DB30_NS | =0 B18
3 W3030; 2 B24; 1 SB36; 1 B30 | no laundry after all | =0 W3030; =0 B30 | no discount
2 B18; 2 B24_NS; 1 DB30_NS; 1 B12 | take the b12 off the island | =0 B12 | =0 DB30_NS
2 B18; 2 B24_NS; 1 DB30_NS | don't take the island out | - | =0 DB30_NS
2 B18; 2 B24_NS; 1 DB30_NS | no seating at the island | - | =0 DB30_NS
# something else comes in its place
3 B30; 2 B24; 1 SB36 | all three b30s as drawers | =0 B30; +3 DB30 | =0 B24
2 B15; 3 B30; 1 SB36 | b15s are drawers and add crown | =0 B15; +2 DB15; +2 CM4 | =0 B30
3 B30; 1 SB36; 4 CM4 | farm sink and no crown | =0 SB36; +1 FSB36; =0 CM4 | =0 B30
3 B30; 2 B24; 1 SB36 | b24s navy add a b36 | =0 B24; +2 B24_NS; +1 B36 | =0 B30
1 LS36; 2 B30 | blind corner not lazy susan | =0 LS36; +1 BBC36-12 | =0 B30
2 B15; 1 B30; 1 DB24; 2 W1530 | 18s for the 15s and a 24 for the 30 | =0 B15; +2 B18; =0 B30; +1 B24 | =0 W1530
2 B18; 3 B30 | b18s should be one 15 and one 21 | =0 B18; +1 B15; +1 B21 | =0 B30
3 B30; 3 B24_NS; 3 W3036 | make the island b30s instead | =0 B24_NS; +3 B30_NS | =0 W3036
3 B30; 2 B24; 1 SB36 | one b36 instead of the two b24s | =0 B24; +1 B36 | =0 B30
3 B30; 1 SB36 | b30s with trays | +3 ROLL-OUT30 | =0 B30
2 B30; 1 PB185424 | she wants two b24 instead of the pantry | =0 PB185424; +2 B24 | =0 B30
# assembled, and a line off
3 B30; 1 SB36; 4 CM4 | assembled and crown out | assembled; =0 CM4 | =0 B30
3 B30; 1 SB36; 2 W3036 | assembled and the b30s come off | assembled; =0 B30 | =0 SB36
# only these
3 W3036; 3 B30; 1 SB36; 3 TK8 | just the uppers today | =0 B30; =0 SB36; =0 TK8 | =0 W3036
3 W3036; 3 B30; 1 SB36; 3 TK8 | uppers only | =0 B30; =0 SB36; =0 TK8 | =0 W3036
3 W3036; 3 B30; 1 SB36 | she only wants uppers | =0 B30; =0 SB36 | =0 W3036
3 W3036; 3 B30; 1 SB36; 1 DB18 | just the sink base and the db18 | =0 W3036; =0 B30 | =0 DB18
3 W3036; 4 CM4; 3 B30; 1 SB36 | no just the lowers for now | =0 W3036; =0 CM4 | =0 SB36
3 W3036; 3 B30; 1 SB36 | add crown for the uppers only | +2 CM4 | =0 B30
3 W3036; 3 B30; 1 SB36 | only the uppers in navy | =0 W3036; +3 W3036_NS | =0 B30
3 W3036; 3 B30; 1 SB36 | add one more b30 just the b30 | +1 B30 | =0 SB36
3 W3036; 4 CM4; 3 B30; 3 TK8 | take the lowers off | =0 B30; =0 TK8 | =0 CM4
# what goes, by its color, its place or its old size
3 B30_NS; 1 SB36_NS; 2 B24 | no navy | =0 B30_NS; =0 SB36_NS | =0 B24
3 B30_NS; 2 B24 | two more b24 no navy | +2 B24 | =0 B30_NS
3 B30; 1 SB36_NS | no black | - | =0 SB36_NS
3 B30; 2 B24 | two b21s where the b24s are | =0 B24; +2 B21 | =0 B30
3 B30; 1 DB18 | a b18 where the drawers were | =0 DB18; +1 B18 | =0 B30
3 B30; 2 B24 | instead of the b24s a pantry | =0 B24; +1 PB185424 | =0 B30
3 B30; 1 SB36 | instead of the sink base a farm sink | =0 SB36; +1 FSB36 | =0 B30
2 B24; 4 CM4; 3 TK8 | b24s into 27s crown off | =0 B24; +2 B27; =0 CM4 | =0 TK8
2 B24; 4 CM4; 3 TK8 | swap the b24s for b27s toe kick out | =0 B24; +2 B27; =0 TK8 | =0 CM4
3 W3036; 1 SB36 | uppers 42 not 36 | =0 W3036; +3 W3042 | =0 SB36
2 W1836; 1 B36 | uppers 42 instead of 36 | =0 W1836; +2 W1842 | =0 B36
1 SB36; 1 DB18; 3 B30 | the sink base and the db18 get rid of both | =0 SB36; =0 DB18 | =0 B30
3 B30; 1 SB36 | there's a window where the sink base is | - | =0 SB36
3 B30; 1 SB36 | one more b30 where the dishwasher is | +1 B30 | =0 SB36
# sizes and "off", without commas
3 B30; discount 10% | take one of the thirties off | =2 B30 | discount 30%
2 W1836; 3 B30; delivery 150 | take one eighteen upper off and add a 24 | =1 W1836; +1 W2436 | discount 18%
3 B30; 2 B24 | two thirties off and one more twenty four | =1 B30; +1 B24 | discount 30%
# asks for the price of it assembled, or flat
3 B30; 2 B24 | how much would it be assembled | assembled | unassembled
3 B30; 2 B24 | What if we assemble it? | assembled | assembly fee 150
3 B30 | how much if he builds it himself | unassembled | assembled
3 B30 | how much do we charge to assemble them | - | assembled
3 B30 | he asked how much it would be assembled and I said no | - | assembled
# the next customer, or all of it again
3 B30; 2 B24 | clear it and do four b36 | start over; +4 B36 | no discount
3 B30; 2 B24 | next customer four b36 | start over; +4 B36 | discount 36%
3 B30; 2 B24; name Ann Plain | new customer bob smith four b36 | start over; name Bob Smith; +4 B36 | clear phone
3 B30; 2 B24 | ok new one two b36 and a pantry | start over; +2 B36; +1 PB185424 | discount 36%
3 B30; 2 B24 | throw that out and put four b36 | start over; +4 B36 | discount 36%
3 B30; 2 B24 | take everything off and put four b36 | start over; +4 B36 | discount 36%
3 B30; 2 B24 | that's it for him next order two b36 | start over; +2 B36 | discount 36%
3 B30; 2 B24 | quick add a b24 next customer is waiting | +1 B24 | start over
3 B30; 2 B24 | add a new one of the b24 | +1 B24 | start over
3 B30; 2 B24 | scrap that b24 and put a b27 | =1 B24; +1 B27 | start over
3 B30; 1 DB18 | the drawer base scrap that one and do a b18 | +1 B18 | start over
3 B30; 2 B24 | new customer is a contractor 10 percent off | discount 10% | start over
3 B30; discount 10% | clear that discount and add four b36 | no discount; +4 B36 | start over
# charges said in passing
3 B30; discount 10%; delivery 150 | give her fifty bucks off and eighty five for the truck | discount $50; delivery 85 | discount $85
3 B30; discount 10% | ten off plus sixty to drop it off | discount $10; delivery 60 | discount $60
3 B30 | two more b30 and sixty to drop them off | +2 B30; delivery 60 | discount $60
3 B30; discount 10% | another five off | discount 15% | discount $15
3 B30 | delivery of a hundred and a quarter | delivery 125 | delivery 100.25
3 B30 | two hundred and a quarter for the truck | delivery 225 | discount $225
3 B30 | they're a church no tax | tax exempt | tax default
3 B30 | nonprofit no sales tax and a b24 | +1 B24; tax exempt | tax default
3 B30 | he doesn't pay tax | tax exempt | tax default
3 B30 | no tax he pays cash | tax none | tax exempt
3 B30 | they're a church add a b24 | +1 B24 | tax exempt
3 B30; delivery 150 | he'll come get it himself add a b24 | +1 B24; delivery 0 | no discount
3 B30; delivery 150 | pick up where we left off add a b24 | +1 B24 | delivery 0
 | add a w3030 and copy it | +1 W3030; then save copy | then share picture
 | add a w3030 and make the quote | +1 W3030; then create in Zoho | then share picture
3 B30; 2 B24; 1 DB18; 1 SB36 | make everything drawers down low | =0 B30; +3 DB30; =0 B24; +2 DB24 | =0 SB36
3 W3036; 2 B30 | dont touch the uppers add a b12 | +1 B12 | =0 W3036
3 B30 | its for lisa chang | name Lisa Chang | clear name
3 B30 | how much with 10 off | discount 10% | discount 15%
3 B30 | what if we take 200 off | discount $200 | discount $20
`;
