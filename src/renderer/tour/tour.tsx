/*
 * Draws one step of the welcome tour entirely from the TourState it receives and keeps no state of
 * its own. Each button only sends a message, and the view changes when a new TourState comes in.
 * Tour draws the step, the dots and the way back, while Onward decides which buttons lead forward.
 */
import type { TourState } from "../../core/tour/tourView";
import { Button, classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ShortcutTable } from "../controls/keys";
import { Overlay } from "../controls/overlay";
import { send } from "../panel/send";

export function Tour({ tour }: { readonly tour: TourState }) {
  // index counts from zero, so index 0 of count 4 reads "STEP 1 OF 4" and marks the first dot. It
  // is also the key of the step's element, so React builds a new element for each step instead of
  // changing the old one.
  const { index, count, step } = tour;
  return (
    <Overlay label="Welcome tour" keys="main">
      <div className="sheet tour">
        <div className="tour-row">
          <p className="section-label">
            STEP {index + 1} OF {count}
          </p>
          <Button kind="plain" small class="tour-skip" title="Skip tour · esc" onClick={() => send("finishTour")}>
            Skip tour
          </Button>
        </div>
        <div className="tour-stage scroller" data-news>
          <div key={index} className="tour-step">
            <span className="symbol-tile">
              <Icon name={step.symbol} size={24} />
            </span>
            <h2 className="title">{step.title}</h2>
            <p>{step.message}</p>
            {step.shortcuts.length > 0 && <ShortcutTable shortcuts={step.shortcuts} />}
          </div>
        </div>
        <div className="tour-row">
          <div className="button-row">
            <div className="tour-dots">
              {[...Array(count).keys()].map(place => (
                <span key={place} className={classes(place === index && "current")} />
              ))}
            </div>
            {index > 0 && <Button onClick={() => send("moveTour", -1)}>Back</Button>}
          </div>
          <Onward tour={tour} />
        </div>
        <p className="tour-keys caption line-above">← → to move · Enter to continue · esc to skip</p>
      </div>
    </Overlay>
  );
}

function Onward({ tour: { index, count, offersSetup } }: { readonly tour: TourState }) {
  const isLast = index === count - 1;
  // The two setup choices replace the forward button, so with count 4 they can appear at index 3
  // only.
  if (isLast && offersSetup) {
    return (
      <>
        <Button onClick={() => send("tourTryDemo")}>Try the demo</Button>
        <Button kind="primary" onClick={() => send("tourConnect")}>
          Connect Zoho
        </Button>
      </>
    );
  }
  // The last step without setup sends the same message under another label, so the receiver gets a
  // move beyond index count - 1.
  return (
    <Button kind="primary" class="tour-next" onClick={() => send("moveTour", 1)}>
      {isLast ? "Get started" : "Next"}
    </Button>
  );
}
