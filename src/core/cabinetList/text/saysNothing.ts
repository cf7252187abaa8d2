/** These change nothing of what is ordered. Any other word of a row is the item's own, or has to be asked about. */
const SAYS_NOTHING: ReadonlySet<string> = new Set(
  `i we you he she it they me us them my our your his her this that these those there here one be is are am will would could
  can should may do so then again also just only even well better please pls plz thx thank ok okay oh um uh need want get
  like love take put give go goes make send include add use quote think believe mean know see measured the a an any all
  each more enough to from on at by of for and with in into per left right lh rh hinged hinging swing angled de la el con
  para izquierda derecha du da avec pour po tambien las los white shaker painted color standard regular ordinary nominal
  perfect narrow small little large big long shallow adjustable equal recessed matching finished soft close closing butt
  waste basket kitchen bath bathroom master hall guest powder laundry garage basement upstair downstair island bar desk
  coffee nook room lol monday tuesday wednesday thursday friday saturday sunday today tomorrow first next second third yes
  normal usual skinny plain simple floor run window elevation stove range hood cooktop dishwasher dw husband wife guy
  wanted asked quoted talked planned confirmed centered mounted stacked placed squeezed fitted rotted new replace missing
  whole throw squeezes really hang stand sit sits fridge sink oven washer dryer microwave wall code sku model part type
  finish item line linear lf lin size length sheet stick stack kind cabinet cab unit rta assembled unassembled inch width
  height depth order buy install furnish provide supply kindly yo grab alright now lets let anyway say says who lady man men boss client customer mom dad mother father son daughter brother sister friend neighbor tenant buyer space gap spot place idea lobby office store shop closet attic porch rear apartment building model list prefers likes bench table x qty pc pcs piece ea ft feet foot`.split(
    /\s+/,
  ),
);

export function saysNothing(word: string): boolean {
  return SAYS_NOTHING.has(word) || SAYS_NOTHING.has(word.replace(/(?<=...)s$/, ""));
}
