/*
 * Maps what the user does in the page's list to calls on the app's list, pasting and quote models.
 * Arguments arrive as unknown values, so each handler narrows those it uses and either ignores a
 * bad one or replaces it with a plain default. Row handlers also take the number of the list view
 * that the page was showing, which guards against acting on a row that has since moved.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { listPdfFrom } from "../../core/cabinetList/pictures/pictureCheck";
import type { ListIntents } from "../../core/cabinetList/review/listView";
import { objectValue } from "../../core/values/json";
import { reviewSerial } from "../assistants/reviewSerial";
import { withText } from "../bridge/arguments";
import { isListOpening, isWhole } from "./listArguments";

export function listIntents({ list, pasting, quoteActions, assistantQuotes }: AppModel): IntentTable<ListIntents> {
  /** Rejects a row index from an outdated view of the list, because it may now belong to another row. */
  const isRow = (index: unknown, seen: unknown): index is number =>
    isWhole(index) && isWhole(seen) && list.isCurrent(seen);
  return {
    requestPasteList: () => quoteActions.requestPasteList(),
    closeList: () => pasting.editList(),
    chooseListItem: (index, id, seen) => {
      if (isRow(index, seen) && typeof id === "string") list.choose(index, id);
    },
    setListQuantity: (index, typed, seen) => {
      if (isRow(index, seen) && typeof typed === "string") list.setQuantity(index, typed);
    },
    // A stale row is ignored, but a value other than true counts as false.
    setListIncluded: (index, included, seen) => {
      if (isRow(index, seen)) list.setIncluded(index, included === true);
    },
    setListAssembled: assembled => list.setAssembled(assembled === true),
    setListProductLine: withText(productLine => list.setProductLine(productLine)),
    // A null index skips the check of the view, because the search then isn't tied to a row. A
    // query that isn't text becomes an empty one.
    searchList: (index, query, seen) => {
      if (index === null || isRow(index, seen)) list.search(index, typeof query === "string" ? query : "");
    },
    setListReplacing: replacing => list.setReplacing(replacing === true),
    setListSplit: (index, text, seen) => {
      if (isRow(index, seen)) list.setSplit(index, typeof text === "string" ? text : null);
    },
    splitListLine: (index, pieces, seen) => {
      // The view's number is passed on to the list here instead of being checked with isRow, as in
      // joinListLine. Pieces that aren't text are dropped, so ["a", 3, "b"] splits into "a" and
      // "b".
      if (!isWhole(index) || !isWhole(seen) || !Array.isArray(pieces)) return;
      const texts = pieces.filter(piece => typeof piece === "string");
      list.split(index, texts, seen);
    },
    joinListLine: (index, seen) => {
      if (isWhole(index) && isWhole(seen)) list.join(index, seen);
    },
    askListAssistant: () => list.ask(),
    cancelListAssist: () => list.questions.stop(),
    readListPicture: picture => {
      const { mediaType, data } = objectValue(picture) ?? {};
      if (typeof mediaType === "string" && typeof data === "string") list.pictures.readPicture({ mediaType, data });
    },
    readListPdf: value => {
      const pdf = listPdfFrom(value);
      if (pdf) list.pictures.readPdf(pdf, pasting.state?.text ?? "");
    },
    cancelListPicture: () => list.pictures.stop(),
    addList: (serial, opening) => {
      const review = reviewSerial(serial);
      // Both the review and the opening must be valid before anything is added. The review is
      // ended through the callback, which is handed to the list.
      if (!assistantQuotes.isCurrentListSheet(review) || !isListOpening(opening)) return;
      list.add(opening, () => assistantQuotes.end(review));
    },
  };
}
