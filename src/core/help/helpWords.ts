import type { HelpTopicID } from "./helpTopic";

/** What people put around the words that matter: it leads to no topic and shuts none out, though a search wants every word. */
export const ASKING = `
  how what what's whats which who who's whose when where where's wheres why
  i'm im my me mine we our us you your he his him she her they them their it its it's this that that's these those there here
  is are was isn't isnt aren't wasn't were be been am can't cant cannot couldn't couldnt will won't wont wouldn't shouldn't
  doing done don't dont doesn't doesnt didn't didnt hadn't hadnt hasn't hasnt haven't havent had
  shouldnt werent wasnt theyre youre thats onto whom yours
  wants wanted needs needed gets got getting goes going went puts putting taking took taken
  give gives given giving gave makes making made trying tries tried says saying said tells told
  knows sees seeing seen saw shows showing shown
  looks looking asks asked let's lets help keeps likes supposed better best only once quick quickly easy easier details
  an the to of on in at by for from with into around about up out away over and or if nothing as so than then
  just still already yet also really very before after while until since else ever never always instead please
  all any some more another something anything everything everybody everyone
  people person man woman lady guy husband wife customers customer's costumers custmers
  1 2 3 4 5 6 7 8 9 10 12 15 18 20 21 24 25 27 30 33 36 40 42 50 100`;

/** What may be said of anything in the shop. It shuts no topic out, and leads only to those that know it themselves. */
export const EVERYDAY = `
  able accept accidentally account accountant actually add adress advice afraid afternoon against ago alert alike
  allow almost alone although angry annoy another anybody anymore anyone anyway anyways anywhere apart apartment app
  appear apply april architect arrange arrive asap asking assign assistant assume attach august austin available
  aware awful b12 b15 b18 b21 b24 b27 b30 b33 b36 bad bag base basement basically basket bath bathroom because
  become bedroom beep began begin beige being believe belong beside between beyond big bigger birthday bit black
  blank blink blue bookkeeper both bother bottom bought box break brief bring broke broken brother brought brown
  buck builder bump bunch burn business busy button buyer cabinent cabinet cabnet call came careful carefully carry
  cart case cashier cent center certain chair chance change charge cheap cheaper cheapest cheat chief child children
  choose christmas city claim class clean clearly click clickable client close closer cold column comes comfortable
  comment common compare competitor complain complicated computer confused connect consider continue contractor
  convince corner correct count counter couple course cousin cover coworker crazy cream crew current currently cut
  dad dallas damaged damn danger darker date daughter day db18 deal dear december decide deduct delay department
  depends designer desk device difference different difficult dinner directly dirty disappoint discover distance
  divide doctor dollar done door double dozen drag draw drawer drive driver drop during each earlier early earn
  easily eat eight either eleven emergency employee empty end enjoy enough enter entire entirely equipment error
  especially espresso evening eventually every exact exactly except excited exists expect expensive expire explain
  extend extra facebook fair fall family fancy fast faster father favorite february fee feel fees felt few fifty
  figure fill final find fine finished first fit five fix flash flat floor florida fold folks follow force forever forget
  forgot forgotten forty forward found four fourth fresh friday friend front frustrated frustrating full future
  garage garden general gentleman gift girl glad glasses gone gonna good google gotta gray great green grey
  guarantee guess guest guys half hand happen happy hard hardware hate hear heard heavier heavy height hello helper
  herself hidden hide high higher highest himself hire hit hold holiday home honest honestly hope horrible hotel
  hour house houston however huge hundred hungry hurry hurt idea ideal identify imagine immediately important
  impossible improve inch include increase industry info information inside insist inspect instagram installer
  instant instead instruction insurance interested international introduce invioce invite invoce involved island
  issue january job join judge july jump june junk keep kept key kid kind kitchen knew known ladies landlord large
  larger largest last late lately later laundry lawyer lazy leader learn least leave less lesson level lift light
  lighter likely limit list literally little live load lock lonely long longer look lookup lose lost lot loud lovely
  low lower lowest luck lunch machine magic main major manager many maple march mark market match matter maximum
  maybe mean meant medium meet mention met middle midnight might million mind minimum minute mirror miss missing
  mistake mix modern mom moment monday monitor month more morning most mostly mother mr mrs much must myself mystery
  name narrow navy near nearly neat necessary need negative neighbor neither nephew new newer newest next nice nicer
  nine nobody noise none noon normal normally north note notice november now nowhere number oak obtain obviously
  october odd off offer office often okay old older open operate opposite ordinary organize original other otherwise
  ought outcome outside overall overnight own owner pack page paint pair panic pantry parents park partial
  particular partner pass patient payed percent perfect perform perhaps period pick piece place plan plumber
  plumbing plus pocket point polite poor pop popular position possible practical prefer prepare press pressed pretty previous
  probably problem program project promise properly protect prove pull purpose push qoute quality quarter question
  queue quiet quit raise ran random rapid rare rather reach react ready real realize really realtor reason recent
  recently recommend reduce refuse region regret regular related relax remain remember remodel remove renovation
  repair repeat reply require rest result rise risk road roll roof roommate round row rude ruin run rush safe
  salesperson same saturday save sb33 sb36 school scratch screen scroll search second seem select sell send sense
  sent separate separately september serious seven several shaker shall shape share sharp shopper short shorter
  should show shower shown showroom shut sick side silly similar simple since single sink sir sister situation six
  sixty skill skip sleep slide slip slow slowly small smaller smallest smell smile soft software sold solid solution
  solve somebody somehow someone sometimes somewhere son soon sorry sort sound south speak special specific speed
  spell spent split spot spouse spring staff stand standard start stay step stick stop store strange stranger street
  stress stretch strong stronger stuck stuff stupid subject succeed such suddenly suggest summer sunday supplier
  sure surprise swipe switch system tab talk tall tap teach team technical tell temporary ten tenant terrible tessan
  texas thank thin thing think third thirty though thought thousand three threw through throughout throw thursday
  tie tight time tired title today todays together tomorrow tonight too tool top totally touch toward town track
  trade traditional traffic travel trick trip trouble truck true trust truth tuesday turn twelve twenty two type
  typical ugly unable uncle understand understood unfortunately unit unless unlike unlock until upper upset urgent
  use useful usual usually vanity various vehicle vendor visible visit visitor w2430 w3030 w3036 wait wake walk wall
  wanna want warehouse warn waste watch way weak wear weather website wednesday week weekend weight weird weirdly
  welcome west whatever whenever wherever white whoever whole wide wider win window winter wish within without
  wonder wood word work worker worry worse worst worth would wouldnt write written wrong wrote yard yeah year
  yesterday yesterdays zero`;

/** Names of one thing. A topic that knows one of them is found by all. */
export const SAME_WORDS: readonly string[] = [
  "quote quotes estimate estimates quotation quotations bid bids proposal proposals",
  "invoice invoices bill bills",
  "photo photos picture pictures pic pics image images",
  "quantity quantities qty count",
  "telephone phone cellphone cell mobile smartphone",
  "email emails mail",
  "sms text texting message messages",
  "damaged damage broken defective cracked dented scratched chipped",
  "computer computers pc laptop desktop",
  "coworker coworkers colleague colleagues teammate",
  "boss manager supervisor owner",
  "remove removing removed delete deleting deleted erase erased erasing",
  "discount discounts markdown rebate",
  "check checks cheque cheques",
  "practice practise practicing rehearse training",
  "declined decline declines rejected refused denied",
  "duplicate copy copied clone cloned dup",
  "printer printing print printed prints printout",
  "unassembled rta unbuilt",
  "assembled built prebuilt mounted premade preassembled",
  "ai bot bots robot robots",
  "frozen freezes froze hangs hung stuck",
  "theme themes skin skins",
  "choose chose select selecting pick picking",
  "disappeared disappears disappear vanished vanishes",
  "swap replace replaced replacing exchange",
  "excel spreadsheet spreadsheets xlsx csv",
];

/** Beside its keywords, the words with which people ask for a topic. One that stands in too many leads nowhere. */
export const HELP_WORDS: Readonly<Record<HelpTopicID, string>> = {
  "getting-started": `
    app program software beginner guide manual tutorial instructions explain introduction learn employee day take
    tour walkthrough show start starting use using work works do opening search window box launch close hide
    minimize stay top corner covers cover tessan look first boss lost reopen begin shift new am`,
  connect: `
    signing signed logged logging back page authentication verification code forgot username user name credentials
    reset locked access session mean asking switch change wrong other different new computer pasword pick choose select end
    day`,
  demo: `
    play safe safely experiment first learn new hire employee intern trainee practise demonstration pretend example
    dummy data mode prices without changing mess messing break leave exit stop sale charging`,
  modes: `
    look find finding go jump jumping switching between different other section page place list lists icons items
    invoices orders packages quotes retainers credit notes sales returns records`,
  sync: `
    updated updating refreshing refreshed synced syncing synchronize download price changed stock current outdated
    catalog missing added order invoice items list number wrong right different zoho last slow long often inventory
    force here`,
  items: `
    finding searching lookup cabinets products list code model type kind range brand name door doors drawer drawers
    sink sinks pantry upper corner lazy susan spice rack trash oven microwave hood island blind glass hinges
    hardware knobs handles countertop bathroom kitchen color colour style finish finishes white shaker gray grey oak
    size sizes width height depth inch inches tall wide small smaller big bigger left right found missing hidden
    hide results come wrong too many show narrow carry sell whole specs dimension dimensions measurements
    dimensioned vanities bases walls talls fridge refrigerator dishwasher panel toe accessory trim molding floating
    shelf shelves open box photo price pullout barcode upc discontinued`,
  "item-stock": `
    b30 do have left enough number level levels stocked stored kept shelf low zero running ran sold back restock
    backorder availability reserve reserved supply arrive arrives delivered ready today last prices pricing costs
    expensive retail photo pictures images cabinet color finish like see show missing wrong other store colors
    delivery truck container shipment weeks lead time incoming expected reorder order specs weight dimensions eta
    coming door doors any sample b36 cost loading`,
  assembled: `
    put together assembling assembles preassembled building box knock down self labor installed installation change
    switch convert quote whole both price prices cost difference delivered without want show hide kind fully
    installer assembly fee charge`,
  "item-edit": `
    wrong name spelling typo mistake update fix raise new sale vendor product cabinet catalog zoho permanently
    selling`,
  customers: `
    look search searching finding found missing list come first last name number company profile info telephone cell
    call calling back adress adresses delivery live wrong new old update updated changed fix correct misspelled
    married delete merge two same double twice homeowner builder regular repeat account history notes contacts owe
    owes balance caller business trade town city zip state neighbor duplicate entry record records data sheet card
    file spelling costumer second another extra`,
  documents: `
    look search lost missing found see show old quote invoice bill bills number name list copy paid unpaid pay
    payments owe owes owing due late past outstanding amount money much did has check history accepted accept signed
    expired open draft drafts deposits returns last week month year yesterday today date time recent latest earlier
    quoted january february march april may june july august september october november december invoicing billed
    biggest newest pickup delivery job project sent opened viewed answer response payed invoce invioce monday
    tuesday wednesday thursday friday saturday sunday order where statement`,
  quote: `
    make create start new write do qoute kitchen project begin again fresh add adding put item cabinet cabinets many
    ten second remove removing delete deleting take less fewer erase clear empty reset finished next prices special
    lower cheaper own type hand override negotiate negotiation high right wrong missing required match edit amount
    different replace move down order lines rearrange sort note custom pick choose select see show open hide total
    much together calculate copy twice double two same stock cheap budget offer unit each five three half tax name
    comment sink base white gray all color colors swap instead scratch blank drawers contractor switch between another`,
  "quote-totals": `
    give add apply coupon promotion sale deal cheaper reduce lower take dollar dollars bucks money bulk senior
    veteran military loyalty friend family employee builder wholesale taxes taxed untaxed free no without remove
    rate state certificate nonprofit church id deliver cost charge ship miles far house address wrong missing twice
    high higher final round different change order item whole much see pay charged paying exemption lump sum waive
    promo markdown home knock shiping delivary discout exemp freight price less off reseller resale distributor
    minus subtract delivered`,
  "quote-undo": `
    deleted removed cleared emptied changed replaced line cabinet price quantity discount wrong button thing get put
    take go last one step previous old reverse recover accidentally lost vanished disappeared z cart`,
  "quote-books": `
    quote saved saving store keep finish finalize complete final number next step now send put upload export transfer
    move zoho system make creating created double doubled two same second again copy quotes failed missing match
    button gray greyed disabled official record file archive submitted later turn real estimate go through`,
  "new-customer": `
    client create make set first time walkin walkins stranger unknown bought system no account exist list
    missing find contact contractor homeowner builder company phone email referral twice created failed cabinet info
    information data brand not on`,
  "load-quote": `
    open again continue get pull bring retrieve back previous earlier last week month copy duplicate same similar
    template repeat recreate remake time start use change changes changed edit update redo mind different version
    second new option add adding cabinets price file picture upload design designed online kitchen loading wrong failed 2020 layout`,
  picture: `
    photo photos pictures screenshot jpg jpeg drawing visual nice facebook instagram phone email make create save
    download copy paste add without cabinets prices company logo name assembly fee small missing blurry pages page
    first see show wrong`,
  "paste-list": `
    emailed mailed faxed fax email shopping order long whole kitchen copy google sheet spread word document file
    text paper picture read import upload convert translate designer architect builder plumber remodeler plan
    blueprint schedule other store quote different brand codes skus add put type cabinets faster found wrong 2020
    design designs layout drawing program sent gave handed`,
  trim: `
    kicks kickboard kickplate plate baseboard plinth base moldings mouldings cornice valance filler fillers panel
    panels quarter round finishing gap wall ceiling top bottom end much many do need pieces length long measure
    calculate count figure add missing wrong kitchen quote upper uppers lower cabinets cabinet island size height
    straight piece calculator mouldng`,
  "ai-assistants": `
    use ask ai chat gpt gemini copilot bot assistant assistants tool program write make search find quotes prices
    items list connecting connection set setup install hook computer link`,
  "describe-quote": `
    type typing write words own say tell sentence plain english explain describing dictating talk talking microphone
    mic make fast automatic automatically fill whole kitchen need tells wants`,
  "quote-packages": `
    two both three multiple separate different second single same total whole price put add join merge merging
    combining together group pay link invoice pdf print kitchen bath bathroom vanity laundry rooms house project
    plus orders discount deposits share parts phases stages split`,
  "edit-quote": `
    sent existing accepted locked zoho update updated changing changed revise changes mind add item cabinet remove
    take forgot missing wrong mistake typo failed delivery extend expired address notes note terms reference po number
    price color discount shipping salesman seller one different replace swap cancel items lines line tax total
    expiration`,
  "edit-invoice": `
    invoices bill billed wrong mistake too much high low missing update adjust reduce lower extra charge locked
    extend later address name notes price quantity tax discount add item line remove delete deposits store memo sent
    void cancel total subtotal shipping changed typo wrongly reprint give`,
  "payments-received": `
    paid pay payment bank transfer wire money checks mail mailed sent arrived cashed deposits see find list record
    recording log add post mark put applied fix change edit delete amount date split two invoices twice
    overpaid too much leftover use unpaid open missing lost handed note receipt credited wired zelle ach refund
    payed check cheque write down bounced by customer customers pays paying bring brings brought gives hands`,
  "packages-returns": `
    shipped ship status way truck driver box boxes package packed packing arrive arrived late delayed lost missing
    get track number order ups fedex freight wrong address date change edit damaged broken returned goods
    bring received many item items carton pallet signed name shiping shippment mark marked refused refuse left
    yesterday today yet has partial shipment`,
  "send-to-customers": `
    quote invoice estimate order pdf file receipts emailed emailing sending texting texted forward share mailing inbox
    again resend resent twice two double both second cc bcc copy add reminder remind confirmation thank get received
    receive arrived arriving spam junk go through open failed wrong address take back unsend change edit own subject
    signature missing spouse contractor designer colleague boss gmail outlook whatsapp documents picture drawing
    package emails unsent unfinished typed wrote delivered recieve recieved emial bounced bounce bouncing undelivered lost`,
  pdf: `
    printing printed prints reprint copier ink letterhead copies receipts quote order see look like work wrong blank
    found missing page small bigger color black white download open file again old printout printouts sheet a4
    landscape cut margins receipt offline priner pritner list printer`,
  "square-payments": `
    send sent resend text email make copy ask bill invoice home phone remotely website take put money half part
    partial rest remaining balance full percent installments third financing finance first second work expired
    broken lost open secure wrong amount change delete again new two did paid has later now quote cards zelle code
    receive received emails payed deposite`,
  checkout: `
    pay pays paying paid now money store desk front accept charge credit debit apple visa mastercard amex american
    express contactless reader terminal machine swipe tap chip ring ringing sell selling cabinet quote cashier
    change tip gift split half two cards deposit rest balance show wrong total amount number again check finish
    print get hand bill bills coins financing invoice order ask today run floor payed declined checks decline`,
  "sales-orders": `
    turn make create change place placing start send buy orders cabinets finish process production proceed ahead yes
    approved approves accepted payment deposit next now missing warning red wrong address go through checks list
    purchase confirm confirmed manufacture factory supplier full fully sold`,
  pickups: `
    collects collecting collected pick picks picking fetch grab get take home come todays tomorrow tomorrows hand
    handing handed give order orders cabinets cabinet goods dock forklift trailer waiting time late schedule date
    list mark left forgot missed show wrong mistake undo keep holding missing find unpaid pay owes money id monday
    tuesday wednesday thursday friday saturday sunday morning afternoon truck load loading van name paid tax address
    proof sign signature finished complete completed somebody someone else came`,
  refunds: `
    refunded refunding refunds get pay card deposit shipping returns returning returned bring brings brought unused
    extra leftover sent without receipt policy exchanging trade different other color size bigger smaller fit
    replace replaced new cancel cancelled canceled canceling void order invoice purchase bought ordered many too
    much whole half part one items broken defective cracked dented scratched damage arrived delivered delivery
    missing parts piece door cabinet cabinets changed mind unhappy happy like want angry complaint complains
    dissatisfied gift overcharged charged compensation twice allowed uncollected keep kept unopened opened bank tax
    warranty guarantee defect hinge filler fillers molding drawer finish mismatch refound exchage refused restocking regret two three`,
  "refund-review": `
    give get paid money register count take amount finished pending waiting late long missing lost received arrived
    go through wrong declined finish open old card bank twice hangs hung freeze unfinished`,
  "sales-history": `
    sell seller salesperson report revenue turnover commission number total daily much list buy bought purchase
    purchases buying order search lookup earlier previous recent lost receipts print today yesterday yesterdays day
    month year january february march april may june july august september october november december monday tuesday
    wednesday thursday friday saturday sunday morning reciept recipt`,
  "square-sales": `
    zoho books recorded missing paid unpaid open invoice find sold cash counter link linked connect attach assign
    add belongs unmatched name no know rang ring without quote forgot wrong mistake undo mystery`,
  "checkout-review": `
    payment card failed declined go through money locked unlock charged twice two times double much little less
    short different match lost order but register square take again finish open hangs hung freeze pending unfinished
    waiting no receipt sale`,
  "shopify-orders": `
    ordered ordering buy bought purchase internet ecommerce site sales find see status number new today payment get
    missing wrong cancelled shipped ship zoho refund`,
  "after-go-live": `
    old sales recorded missing books zoho automatically register money bank deposit deposits payouts transfer fees
    arrive accounting accountant bookkeeper end day close daily yesterday red message before started`,
  "go-live-exceptions": `
    manager boss supervisor admin administrator approve approval allowed rights need ask sale payment same twice
    double items list clear fix wrong mistake exception square`,
  "shopify-refund-outside": `
    website internet order bought purchase return returns refunded refunds money back exchange cancel id number
    reference find record zoho books twice`,
  "command-palette": `
    find finding search missing button function functions feature option list things do fast typing shortcut`,
  shortcuts: `
    shortcut short cuts hot combination press commands fast faster quote copy paste print learn broken ctrl alt
    enter esc escape arrow change copying pasting button buttons mouse tricks lost wrote typed gone`,
  chatgpt: `
    cell cellphone mobile smartphone tablet ipad app chat gpt use connect hook camera scan scanning talking speaking
    say tell microphone listen listening stop turn computer walking`,
  settings: `
    setting set setup customize reset turn menu language sound notifications keys key alt starts starting stop
    itself computer boot autostart window closing company address logo name phone number email website signature
    quotes quote note sales rate store price my put`,
  appearance: `
    letters letter words fonts numbers big huge small tiny make smaller enlarge magnify read readable legible see
    hard eyes hurts strain glasses blurry blind colorblind glare bold thick thicker black white light lighter
    background brightness evening automatic turn change color look style skin screen wrong ugly nicer boring normal
    reset moving flashing dizzy animations dim dimmer soft softer eyesight vision elderly older darker darken
    lighten default leters larger print`,
  "appearance-custom": `
    create new personal personalize customize edit change color company favorite pretty nicer pink blue green red
    purple orange photo kitchen coworker colleague send copy get install save delete lost many fonts buttons`,
  "appearance-sync": `
    home work pc computers second both devices everywhere new shared colors settings different themselves overnight
    changing lost keep turn keeps coming back changes`,
  updates: `
    app program software updating updated upgrading latest current old newer next number get need do have now later
    asking automatic stop turn failed long changed quote lost available date broke new version`,
  troubleshooting: `
    computer pc restarted restart reboot rebooted crashed crash crashes died shut down turned power outage
    electricity frozen froze freezes hangs hung slow loading forever spinning laggy blank black white screen app
    program tessan window start opening closing closes itself stopped type keyboard click keys search work works
    happens problem issue bug weird strange acting message warning red yellow no internet wifi network offline
    connect connecting zoho server website system responding call report tech repair reinstall again quote lost
    prices stock results photo ran jammed buttons mouse unresponsive responds lagging glitch glitches fail failed
    fails failure reset unplugged battery popup code disappeared gone vanished badge light panel empty react`,
  privacy: `
    safe private confidential information info see look secret watching spying tracked recorded hacked stolen lost
    laptop virus coworker colleague using lock leaving sell old credit card numbers passwords quotes remove backup
    company somebody anybody someone anyone else boss`,
  "privacy-ai": `
    chatgpt chat safe private privacy know see read get send sent record listen listening voice names prices phone
    numbers information photos store keep shared sharing train trained openai anthropic`,
};
