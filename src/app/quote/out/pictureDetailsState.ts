import { walkInText } from "../../../core/newCustomers/newCustomer";
import { shownNumber } from "../../../core/quote/books/automaticNumber";
import type { PictureDetailsState } from "../../../core/quote/quoteView";
import { feeAmount, INVALID_FEE } from "../../../core/quotePicture/quoteSheet";
import type { AppModel } from "../../appModel";
import { isIncomplete } from "./waysOut";

export function pictureDetailsState({ quote, pictures }: AppModel): PictureDetailsState {
  const { draft, typedState, picture } = quote;
  const { customTax, ...typed } = typedState.sheet;
  const { offered } = picture;
  return {
    canWait: draft.lines.length === 0 && offered === null && Object.values(typed).every(text => text === ""),
    typed: { ...typed, number: shownNumber(typedState) },
    offered: offered && walkInText(offered),
    namePrompt: picture.pictureCustomerName || "Customer's name",
    phonePrompt: picture.pictureCustomerPhone || "Optional",
    assemblyError: feeAmount(typed.assemblyFeeText) ? null : INVALID_FEE,
    blocker: isIncomplete(quote, "picture") ? null : picture.pictureBlocker,
    nameRequest: picture.nameRequest,
    photoNotice: pictures.notice,
  };
}
