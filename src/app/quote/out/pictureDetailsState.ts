import { shownNumber } from "../../../core/quote/books/automaticNumber";
import type { PictureDetailsState } from "../../../core/quote/quoteView";
import { feeAmount, INVALID_FEE } from "../../../core/quotePicture/quoteSheet";
import type { AppModel } from "../../appModel";

export function pictureDetailsState({ quote: { typedState, picture }, pictures }: AppModel): PictureDetailsState {
  const { customTax, ...typed } = typedState.sheet;
  return {
    typed: { ...typed, number: shownNumber(typedState) },
    namePrompt: picture.pictureCustomerName || "Customer's name",
    phonePrompt: picture.pictureCustomerPhone || "Optional",
    assemblyError: feeAmount(typed.assemblyFeeText) ? null : INVALID_FEE,
    blocker: picture.pictureBlocker,
    photoNotice: pictures.notice,
  };
}
