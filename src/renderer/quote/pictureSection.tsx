import { useLayoutEffect, useRef } from "react";
import { MAKER } from "../../core/maker";
import type { PictureDetailsState, QuotePaneState } from "../../core/quote/quoteView";
import type { SheetText } from "../../core/quotePicture/quoteSheet";
import { Button, classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { Charge, Entry, Offer, Problem, TotalRow } from "./chargeRows";
import { ButtonKeys, Section } from "./section";

const SHOP = new URL(MAKER.shop).host;
const ASSEMBLY_HINT =
  "Assembly is added after tax, like shipping, which the picture shows as Delivery. Books drafts have no assembly fee.";

interface PictureProps {
  readonly quote: QuotePaneState;
  readonly onCreate: () => void;
}

/**
 * Details for the quote's picture. Uses the columns of the charges, so that the assembly fee is aligned with the other
 * amounts.
 */
export function PictureSection({ quote: { picture, totals }, onCreate }: PictureProps) {
  const name = useRef<HTMLInputElement>(null);
  const seenRequest = useRef(picture.nameRequest);
  useLayoutEffect(() => {
    if (picture.nameRequest !== seenRequest.current) name.current?.focus();
    seenRequest.current = picture.nameRequest;
  }, [picture.nameRequest]);
  const field = (name: SheetText) => ({
    value: picture.typed[name],
    onChange: (text: string) => send("setSheet", name, text),
  });
  return (
    <Section title="Quote picture" class="quote-rows picture-details" canWait={picture.canWait}>
      <TotalRow label="Name">
        <Entry
          label="Name on quote picture"
          placeholder={picture.namePrompt}
          inputRef={name}
          {...field("prospectName")}
        />
      </TotalRow>
      <TotalRow label="Phone">
        <Entry label="Phone on quote picture" placeholder={picture.phonePrompt} {...field("phone")} />
        <span className="caption second-label">Quote #</span>
        <Entry label="Quote # on quote picture" placeholder="Optional" {...field("number")} />
      </TotalRow>
      <Offer
        text={picture.offered}
        title="Print the name and phone that you had typed here"
        onTake={() => send("takeOfferedDetails")}
      />
      <TotalRow label="Project">
        <Entry label="Project on quote picture" placeholder="Kitchen, bathroom… (optional)" {...field("project")} />
      </TotalRow>
      <TotalRow
        label="Assembly fee"
        hint={ASSEMBLY_HINT}
        value={totals.assembly ?? undefined}
        valueLabel="Assembly · picture only"
      >
        <Charge
          label="Assembly fee"
          placeholder="0.00"
          invalid={picture.assemblyError !== null}
          {...field("assemblyFeeText")}
        />
        {totals.assembly && (
          <span className="caption amount-label">
            <span>Assembly · </span>picture only
          </span>
        )}
      </TotalRow>
      <Problem text={picture.assemblyError} />
      <Create picture={picture} onCreate={onCreate} />
      {picture.photoNotice && <p className="caption row-note">{picture.photoNotice}</p>}
    </Section>
  );
}

/**
 * Button that makes the picture, with an explanation. If no picture can be made, the reason appears in place of the
 * explanation.
 */
function Create({ picture, onCreate }: { readonly picture: PictureDetailsState; readonly onCreate: () => void }) {
  const { blocker, assemblyError } = picture;
  const reason = blocker === assemblyError ? null : blocker;
  return (
    <>
      <div className="button-row">
        <Button
          small
          title={blocker ?? "Draw this quote as a picture to copy or save"}
          locked={blocker !== null}
          onClick={onCreate}
        >
          <Icon name="photo" />
          <span>
            Create picture
            <ButtonKeys keys="Ctrl+Alt+P" />
          </span>
        </Button>
      </div>
      <div className="one-place row-note">
        <p className={classes("caption", reason !== null && "unseen")}>
          A picture laid out like a Books quote, with cabinet photos from {SHOP}, to paste into Messenger, WhatsApp, or
          email.
        </p>
        {reason && <p className="caption picture-blocker">{reason}</p>}
      </div>
    </>
  );
}
