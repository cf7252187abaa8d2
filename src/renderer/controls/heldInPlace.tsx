import { Component, createRef } from "react";
import { isAimedAt } from "./presses";

interface Place {
  readonly element: Element;
  readonly top: number;
}

interface HeldInPlaceProps {
  /** If set, elements are kept in place only when this value changes. */
  readonly during?: unknown;
}

/**
 * Keeps the page from moving under the user when notices appear or disappear: the element under the pointer stays in
 * place, or else the focused element. The browser itself only does this for the topmost visible element.
 */
export class HeldInPlace extends Component<HeldInPlaceProps> {
  private readonly mark = createRef<HTMLElement>();

  override shouldComponentUpdate({ during }: HeldInPlaceProps): boolean {
    return during === undefined || during !== this.props.during;
  }

  override getSnapshotBeforeUpdate(): readonly Place[] {
    const within = (state: ":hover" | ":focus") => [...(this.page?.querySelectorAll(state) ?? [])];
    const pointed = isAimedAt(document.documentElement) ? within(":hover").reverse() : [];
    const elements = pointed.length > 0 ? pointed : within(":focus");
    return elements.map(element => ({ element, top: element.getBoundingClientRect().top }));
  }

  override componentDidUpdate(_props: unknown, _state: unknown, places: readonly Place[]): void {
    const held = places.find(({ element }) => element.checkVisibility());
    const moved = held ? held.element.getBoundingClientRect().top - held.top : 0;
    if (moved !== 0) this.page?.scrollBy({ top: moved, behavior: "instant" });
  }

  override render() {
    return <i ref={this.mark} hidden />;
  }

  /** Scrolling page that contains this component. Other lists under the pointer scroll by their own rules. */
  private get page(): Element | null | undefined {
    return this.mark.current?.closest(".scroller");
  }
}
