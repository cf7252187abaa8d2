import { Component } from "react";
import { isAimedAt } from "./presses";

interface Place {
  readonly element: Element;
  readonly top: number;
}

interface HeldInPlaceProps {
  /** It only looks after what comes with a change of this. */
  readonly during?: unknown;
}

/**
 * Stands in a long page that is drawn again with each state, and draws nothing. What is under the pointer stays there while
 * notices come and go above it; without a pointer, what has the focus does. The browser by itself only keeps what is at the
 * page's top.
 */
export class HeldInPlace extends Component<HeldInPlaceProps> {
  override shouldComponentUpdate({ during }: HeldInPlaceProps): boolean {
    return during === undefined || during !== this.props.during;
  }

  override getSnapshotBeforeUpdate(): readonly Place[] {
    const isPointed = isAimedAt(document.documentElement);
    const pointed = isPointed ? [...document.querySelectorAll(".scroller :hover")].reverse() : [];
    const elements = pointed.length > 0 ? pointed : [...document.querySelectorAll(".scroller :focus")];
    return elements.map(element => ({ element, top: element.getBoundingClientRect().top }));
  }

  override componentDidUpdate(_props: unknown, _state: unknown, places: readonly Place[]): void {
    const held = places.find(({ element }) => element.checkVisibility());
    const moved = held ? held.element.getBoundingClientRect().top - held.top : 0;
    if (moved !== 0) held?.element.closest(".scroller")?.scrollBy({ top: moved, behavior: "instant" });
  }

  override render(): null {
    return null;
  }
}
