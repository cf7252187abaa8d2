import type { HelpTopicID } from "./helpTopic";

/**
 * Words that don't tell what a question is about, such as "how". They match every topic, so that they don't rule out
 * any topic.
 */
export const ASKING = `
  how what what's whats which who who's whose when where where's wheres why
  i'm im my me mine we our us you your he his him she her they them their it its it's this that that's these those there here
  is are was isn't isnt aren't wasn't were be been am can't cant cannot couldn't couldnt will won't wont wouldn't shouldn't
  doing done don't dont doesn't doesnt didn't didnt hadn't hadnt hasn't hasnt haven't havent had
  shouldnt werent wasnt theyre youre thats onto whom yours
  wanted needs needed gets got getting goes going went puts putting taking took taken
  give gives given giving gave makes making made trying tries tried says saying said tells told
  knows sees seeing seen saw shows showing shown
  asks asked let's lets help keeps likes supposed better best only once quick quickly easy easier details
  an the to of on in at by for from with into around about up out away over and or if nothing as so than then
  just still already yet also really very before after while until since else ever never always instead please
  all any some more another something anything everything everybody everyone
  people person man woman lady guy husband wife customers customer's costumers custmers
  1 2 3 4 5 6 7 8 9 10 12 15 18 20 21 24 25 27 30 33 36 40 42 50 100`;

/** Ordinary words that may occur in any question, such as "afternoon". Topics without the word are found too. */
export const EVERYDAY = `
  able accept accidentally account accountant actually add address adress advice afraid afternoon against ago alert
  alike allow almost alone although angry annoy another anybody anymore anyone anyway anyways anywhere apart apartment
  app appear apply april architect arrange arrive asap asking assign assistant assume attach august austin available
  aware awful b12 b15 b18 b21 b24 b27 b30 b33 b36 bad bag base basement basically basket bath bathroom because become
  bedroom beep began begin beige being believe belong beside between beyond big bigger birthday bit black blank blink
  blue bookkeeper both bother bottom bought box break brief bring broke broken brother brought brown buck builder bump
  bunch burn business busy button buyer cabinent cabinet cabnet calculated call came careful carefully carry cart case
  cashier catalog cent center certain chair chance change charge cheap cheaper cheapest cheat chief child children
  choose christmas city claim class clean clearly click clickable client close closer cold column comes comfortable
  commands comment common company compare competitor complain completely complicated computer confused connect
  consider continue contractor convince corner correct count counter couple course cousin cover coworker crazy cream
  crew current currently cut dad dallas damaged damn danger darker date daughter day db18 deal dear december decide
  deduct delay department depends described description designer desk device difference different difficult dinner
  directly dirty disappoint discover distance divide doctor dollar done door double down dozen drag draw drawer drive
  driver drop during each earlier early earn easily eat eight either eleven emergency employee empty end enjoy enough
  enter entire entirely equipment error especially espresso evening eventually every exact exactly except excited
  exists expect expensive expire explain extend extra facebook fair fall family fancy far fast faster father favorite
  february fee feel fees felt few fifty figure fill filler final find fine finished first fit five fix flash flat
  floor florida fold folks follow force forever forget forgot forgotten forty forward found four fourth fresh friday
  friend front frustrated frustrating full future garage garden general gentleman gift girl glad glasses gone gonna
  good google gotta gray great green grey guarantee guess guest guys half hand happen happy hard hardware hate hear
  heard heavier heavy height hello helper herself hidden hide high higher highest himself hire hit hold holiday home
  honest honestly hope horrible hotel hour house houston however huge hundred hungry hurry hurt idea ideal identify
  imagine immediately important impossible improve inc inch include increase industry info information inside insist
  inspect instagram installation installer instant instead instruction insurance interested international introduce
  invioce invite invoce involved island issue january job join judge july jump june junk keep kept key kid kind
  kitchen knew known labor ladies landlord large larger largest last late lately later laundry lawyer lazy leader
  learn least leave left less lesson level lift light lighter likely limit list literally little live llc load lock
  lonely long longer look lookup lose lost lot loud lovely low lower lowest luck lunch machine magic main major
  manager many maple march mark market match matter maximum maybe mean meant medium meet mention met middle midnight
  might million mind minimum minute mirror miss missing misspelled mistake mix modern mom moment monday money monitor
  month more morning most mostly mother mr mrs much must myself mystery name narrow navy near nearly neat necessary
  need negative neighbor neither nephew new newer newest next nice nicer nine nobody noise none noon normal normally
  north note notice november now nowhere number oak obtain obviously october odd off offer office often okay old older
  online open operate opposite order ordinary organize original other otherwise ought outcome outside overall
  overnight own owner pack page paid paint pair panic pantry parents park partial particular partner pass patient
  payed percent perfect perform perhaps period pick piece place plan plumber plumbing plus pocket point polite poor
  pop popular position possible practical prefer prepare press pressed pretty previous price probably problem program
  project promise properly protect prove pull purpose push qoute quality quantity quarter question queue quiet quit
  raise ran random rapid rare rather reach react ready real realize really realtor reason recent recently recommend
  reduce refuse region regret regular related relax remain remember remodel remove renovation repair repeat reply
  require reseller rest result return returned rise risk road roll roof roommate round row rude ruin run rush safe
  salesperson same saturday save sb33 sb36 school scratch screen scroll search second seem select sell send sense sent
  separate separately september serious seven several shaker shall shape share sharp shipped shopper short shorter
  should show shower shown showroom shut sick side silly similar simple since single sink sir sister situation six
  sixty skill skip sleep slide slip slow slowly small smaller smallest smell smile soft software sold solid solution
  solve somebody somehow someone sometimes somewhere son soon sorry sort sound south speak special specific speed
  spell spent split spot spouse spring staff stand standard start stay step stick stop store strange stranger street
  stress stretch strong stronger stuck stuff stupid subject succeed such suddenly suggest summer sunday supplier sure
  surprise swipe switch system tab talk tall tap teach team technical tell temporary ten tenant terrible tessan texas
  thank thin thing think third thirty though thought thousand three threw through throughout throw thursday tie tight
  time tired title today todays together tomorrow tonight too tool top totally touch toward town track trade
  traditional traffic travel trick trip trouble truck true trust truth tuesday turn twelve twenty two type typical
  ugly unable uncle understand understood unfortunately unit unless unlike unlock until upper upset urgent use useful
  usual usually vanity various vehicle vendor visible visit visitor w2430 w3030 w3036 wait wake walk wall wanna want
  warehouse warn waste watch way weak wear weather website wednesday week weekend weight weird weirdly welcome west
  whatever whenever wherever white whoever whole wide wider win window winter wish within without wonder wood word
  work worker worry worse worst worth would wouldnt write written wrong wrote yard yeah year yesterday yesterdays zero`;

/**
 * Synonyms, one group a line. If a topic contains one word of a group, a search for any other word of the group finds
 * the topic too.
 */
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
  "choose chose select selecting",
  "disappeared disappears disappear vanished vanishes",
  "swap replace replaced replacing exchange",
  "excel spreadsheet spreadsheets xlsx csv",
];

/** More words that users may search for, in addition to the topic's `keywords`. Avoid listing a word under many topics. */
export const HELP_WORDS: Readonly<Record<HelpTopicID, string>> = {
  "getting-started": `
    app program software beginner guide manual tutorial instructions explain introduction learn employee day take
    tour walkthrough show start starting use using work works do opening search window box launch close hide
    minimize stay top corner covers cover tessan look first boss lost reopen begin shift new am bring`,
  connect: `
    signing signed logged logging back page authentication verification code forgot username user credentials reset
    locked access session mean asking switch change wrong different computer pasword choose select end day`,
  demo: `
    play experiment first learn new hire employee intern trainee practise demonstration pretend example dummy data
    mode prices without changing mess messing break leave exit stop sale charging`,
  modes: `
    find finding go jump jumping switching between different other section page place list lists icons items
    packages retainers credit notes sales returns records`,
  sync: `
    updated updating refreshing refreshed synced syncing synchronize download price changed stock current outdated
    catalog missing added items list number right different zoho last slow long often inventory force here`,
  items: `
    finding searching lookup cabinets products list code model type kind range brand name door doors drawer drawers
    sink sinks pantry upper corner lazy susan spice rack trash oven microwave hood island blind glass hinges
    hardware knobs handles countertop bathroom color colour style finish finishes white shaker gray grey oak size
    sizes width height depth inch inches tall wide small smaller big bigger right found missing hidden hide results
    too many show narrow carry sell whole specs dimension dimensions measurements dimensioned vanities bases walls
    talls fridge refrigerator dishwasher panel toe accessory molding floating shelf shelves price pullout barcode
    upc discontinued`,
  "item-stock": `
    b30 do have left enough number level levels stocked stored kept shelf low zero running ran sold back restock
    backorder availability reserve reserved supply arrive arrives delivered ready today last prices pricing costs
    expensive retail photo pictures images cabinet color finish like see show missing wrong other store colors
    container weeks lead time incoming expected reorder specs weight dimensions eta coming door doors any sample b36
    cost loading white shaker sink base vanity inch promise look stok`,
  assembled: `
    put together assembling assembles preassembled building box knock down self labor installed installation change
    switch convert whole both price prices cost difference delivered without show hide kind fully installer assembly
    fee charge`,
  "item-edit": `
    wrong name spelling typo mistake update fix raise sale vendor product cabinet catalog zoho permanently selling
    descripton`,
  customers: `
    look searching finding found missing list first name number company profile info telephone cell call calling
    back adress adresses delivery live wrong new update updated changed fix correct misspelled married merge two
    double twice homeowner builder regular repeat account history notes contacts owe owes balance caller business
    trade town city zip state neighbor duplicate entry record records data sheet card file spelling costumer second
    another extra delete`,
  documents: `
    look search lost missing found see show old quote invoice bill bills number list paid unpaid payments owe owes
    owing due late past outstanding amount money much did has history accepted accept signed expired open draft
    drafts returns last week month year yesterday today date time recent latest earlier quoted january february
    march april may june july august september october november december invoicing billed biggest newest job project
    opened viewed answer response payed invoce invioce monday tuesday wednesday thursday friday saturday sunday
    order where statement`,
  quote: `
    make create start new write do qoute kitchen project begin again fresh add adding put item cabinet cabinets many
    ten second remove removing delete deleting take less fewer erase clear empty reset finished next prices special
    lower cheaper own type hand override negotiate negotiation high right wrong missing required match edit amount
    different replace move down lines rearrange sort note custom choose select see show hide total much together
    calculate double same cheap budget offer unit each five three half comment sink white gray all swap instead
    scratch blank drawers switch between another vanity`,
  "quote-totals": `
    give add apply coupon promotion sale deal cheaper reduce lower take dollar dollars bucks money bulk senior
    veteran military loyalty friend family employee builder wholesale taxes taxed untaxed free no without remove
    rate state certificate nonprofit church id deliver cost charge ship miles far house address wrong missing twice
    high higher final round different change much see exemption lump sum waive promo markdown home knock shiping
    delivary discout exemp freight price less off reseller resale distributor minus subtract delivered quote dicount`,
  "quote-undo": `
    deleted removed cleared emptied changed replaced wrong button thing get put take go last one step previous
    reverse recover accidentally lost vanished disappeared z cart`,
  "quote-books": `
    quote saved saving store keep finish finalize complete final number next step now send put upload export transfer
    move zoho system make creating created double doubled two same second again copy quotes failed missing match
    button gray greyed disabled official record file archive submitted later turn real estimate go through`,
  "new-customer": `
    client create make set first time walkin walkins stranger unknown bought system no account exist list missing
    contact contractor homeowner builder company phone referral created failed info information data brand not on
    somebody`,
  "load-quote": `
    open again continue get pull bring retrieve back previous earlier last week month copy duplicate same similar
    template repeat recreate remake time use change changes changed edit redo mind different second option add
    adding file upload design designed online kitchen loading wrong failed 2020 layout`,
  picture: `
    photo photos pictures screenshot jpg jpeg drawing visual nice facebook instagram phone make create download
    paste without cabinets prices company logo name assembly fee small missing blurry pages page first show`,
  "paste-list": `
    emailed mailed faxed fax email shopping long whole kitchen copy google sheet spread word document file text
    paper picture import upload convert translate designer architect builder plumber remodeler plan blueprint
    schedule other store quote different brand codes skus put type cabinets faster found wrong 2020 design designs
    layout drawing program sent gave handed`,
  trim: `
    kicks kickboard kickplate plate baseboard plinth moldings mouldings cornice valance filler fillers panel panels
    quarter round finishing gap wall ceiling top bottom end much many need pieces length long measure calculate
    count figure missing wrong kitchen quote upper uppers lower island size height straight piece calculator mouldng`,
  "ai-assistants": `
    use ask ai chat gpt gemini copilot bot assistant assistants tool program make search quotes prices items list
    connecting connection set setup install hook computer link`,
  "describe-quote": `
    type typing write words own say tell sentence plain english explain describing dictating talk talking microphone
    mic make fast automatic automatically fill whole kitchen need tells wants description`,
  "quote-packages": `
    two both three multiple separate different second single same total whole price add join merge merging combining
    together group link invoice bath bathroom laundry rooms house project plus orders share parts phases stages
    split`,
  "edit-quote": `
    sent existing locked update updated changing changed revise changes mind item cabinet take forgot missing wrong
    mistake typo failed delivery extend expired address notes note terms reference po number shipping salesman
    seller different replace swap cancel items lines line total expiration`,
  "edit-invoice": `
    invoices bill billed wrong mistake too much low missing adjust reduce lower extra charge locked extend later
    notes item remove delete store memo sent void cancel total subtotal changed typo wrongly reprint give`,
  "payments-received": `
    paid pay payment bank transfer wire money checks mailed sent arrived cashed deposits see find record recording
    add post mark put applied edit delete date split two invoices twice overpaid too leftover use open missing lost
    handed receipt credited wired zelle ach refund payed check cheque write down bounced by pays paying bring brings
    brought gives hands enter`,
  "packages-returns": `
    shipped ship status way truck driver box boxes package packed packing arrive arrived late delayed lost missing
    get track number ups fedex freight wrong address date change edit damaged broken returned goods bring received
    many item items carton pallet signed shiping shippment mark marked refused refuse yesterday today yet has
    shipment fix`,
  "send-to-customers": `
    quote invoice estimate order file receipts emailed emailing sending texting texted forward share mailing inbox
    again resend resent twice two double both second cc bcc copy add reminder remind confirmation thank get received
    receive arrived arriving spam junk go through open failed address unsend own subject signature missing spouse
    colleague boss gmail outlook whatsapp documents drawing package emails unsent unfinished typed wrote delivered
    recieve recieved emial bounced bounce bouncing undelivered lost`,
  pdf: `
    printing printed prints reprint copier ink letterhead copies receipts order see like work wrong blank found
    missing page small bigger color black white download open file printout printouts sheet a4 landscape cut margins
    receipt offline priner pritner list printer pirnt`,
  "square-payments": `
    sent email make ask bill invoice home phone remotely website take put money half part partial rest remaining
    balance full percent installments third financing finance first second work expired broken lost open secure
    amount delete again new two has later now quote cards zelle code receive received emails payed deposite checkout`,
  checkout: `
    pay pays paying now money store desk front charge credit debit apple visa mastercard amex american express
    contactless reader terminal machine swipe tap chip ring ringing sell selling cabinet quote cashier tip gift
    split half two cards rest balance show amount number again check finish get hand bill bills coins financing
    invoice ask run floor payed declined checks decline`,
  "sales-orders": `
    turn make create place placing start send buy orders cabinets finish process production proceed ahead yes
    approved approves next now missing warning red go through checks purchase confirm confirmed manufacture factory
    supplier full fully`,
  pickups: `
    collects collecting collected pick picks picking fetch grab get take home come todays tomorrow tomorrows hand
    handing handed give order orders cabinets cabinet goods dock forklift trailer waiting time late schedule date
    list mark left forgot missed show mistake undo keep holding missing unpaid owes id monday tuesday wednesday
    thursday friday saturday sunday morning afternoon truck load loading van name paid proof sign signature finished
    complete completed somebody someone else came ready`,
  refunds: `
    refunded refunding refunds deposit shipping returns returning returned bring brings brought unused extra
    leftover sent without receipt policy exchanging trade different other color size bigger smaller fit replace
    replaced new cancel cancelled canceled canceling void order purchase bought ordered many too whole half part one
    items broken defective cracked dented scratched damage arrived delivered delivery missing parts piece door
    cabinet cabinets mind unhappy happy like want angry complaint complains dissatisfied gift overcharged
    compensation allowed uncollected keep kept unopened opened bank warranty guarantee defect hinge filler fillers
    molding drawer finish mismatch refound exchage refused restocking regret two three card tax refnd exhange`,
  "refund-review": `
    give get register count amount finished pending waiting late long missing lost received arrived go through wrong
    declined finish open old bank twice hangs hung freeze unfinished`,
  "sales-history": `
    sell seller salesperson report revenue turnover commission number total daily much list buy bought purchase
    purchases buying search lookup earlier previous recent lost receipts print today yesterday yesterdays day month
    year january february march april may june july august september october november december monday tuesday
    wednesday thursday friday saturday sunday morning reciept recipt`,
  "square-sales": `
    zoho books recorded missing paid unpaid open invoice link linked connect attach assign add belongs unmatched
    name no know rang without forgot undo mystery`,
  "checkout-review": `
    payment card failed declined go through money locked unlock charged twice two times double much little less
    short different match lost register square take again finish open hangs hung freeze pending unfinished waiting
    no receipt`,
  "shopify-orders": `
    ordered ordering buy bought purchase internet ecommerce site sales find see number new today get missing wrong
    cancelled shipped ship zoho`,
  "after-go-live": `
    old sales recorded missing books zoho automatically money deposits payouts transfer fees arrive accounting
    accountant bookkeeper end day close daily yesterday red message before started`,
  "go-live-exceptions": `
    manager boss supervisor admin administrator approve approval allowed rights need ask sale payment same twice
    double items list clear fix wrong mistake exception buttons`,
  "shopify-refund-outside": `
    website internet bought purchase return returns refunded refunds back exchange cancel id number reference find
    record books twice`,
  "command-palette": `
    find finding search missing button function functions feature option list things do fast typing`,
  shortcuts: `
    shortcut short cuts hot combination press fast faster quote copy paste learn broken ctrl alt enter esc escape
    arrow copying pasting button buttons mouse tricks lost wrote typed gone`,
  chatgpt: `
    cell cellphone mobile smartphone tablet ipad app chat gpt use connect hook camera scan scanning talking speaking
    say tell microphone listen listening stop turn computer walking`,
  settings: `
    setting set setup customize reset turn menu language sound notifications key alt starts starting stop itself
    computer boot autostart window closing company address logo phone website signature quotes quote note rate store
    my put`,
  appearance: `
    letters letter words fonts numbers big huge small tiny make smaller enlarge magnify read readable legible see
    hard eyes hurts strain glasses blurry blind colorblind glare bold thick thicker black white light lighter
    background brightness evening automatic turn change color look style skin screen wrong ugly nicer boring normal
    reset moving flashing dizzy animations dim dimmer soft softer eyesight vision elderly older darker darken
    lighten default leters larger print`,
  "appearance-custom": `
    create new personal personalize customize edit color company favorite pretty nicer pink blue green red purple
    orange photo kitchen coworker colleague send copy get install save delete lost many fonts buttons`,
  "appearance-sync": `
    home work pc computers second both devices everywhere new colors settings different themselves overnight
    changing lost keep turn keeps coming back changes`,
  updates: `
    app program software updating updated upgrading latest current old newer next number get need do have now later
    asking automatic stop turn failed long quote lost available date broke new version`,
  troubleshooting: `
    computer pc restarted restart reboot rebooted crashed crash crashes died shut down power outage electricity
    frozen froze freezes hangs hung slow loading forever spinning laggy blank black white screen app program tessan
    start opening closing closes itself stopped type click search work works happens problem issue bug weird strange
    acting message warning red yellow no internet wifi network offline connect connecting zoho server website system
    responding call report tech repair reinstall again lost prices stock results photo ran jammed buttons mouse
    unresponsive responds lagging glitch glitches fail failed fails failure reset unplugged battery popup code
    disappeared gone vanished badge light panel empty react`,
  privacy: `
    safe private confidential information info see secret watching spying recorded hacked stolen lost laptop virus
    coworker colleague using lock leaving sell old credit card numbers passwords remove backup company somebody
    anybody anyone else boss tessan`,
  "privacy-ai": `
    chatgpt chat private privacy know see get send sent record listen listening names prices numbers information
    photos store shared sharing train trained openai anthropic`,
};
