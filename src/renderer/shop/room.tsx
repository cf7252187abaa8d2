import { Component, createRef, type ReactNode } from "react";
import { isAimedAt } from "../controls/presses";

interface RoomProps {
  /** Somebody has pressed something in it, and the answer is still to come. */
  readonly isWaiting: boolean;
  readonly children: ReactNode;
}

/**
 * What is in a record's section and changes by itself. It gets no lower while an answer is awaited or somebody aims at what is
 * below it, and gives back the room once they have gone on.
 */
export class Room extends Component<RoomProps> {
  private readonly box = createRef<HTMLDivElement>();

  override getSnapshotBeforeUpdate(): number {
    return this.isHeld() ? (this.box.current?.getBoundingClientRect().height ?? 0) : 0;
  }

  override componentDidUpdate(_props: unknown, _state: unknown, height: number): void {
    if (height > 0) this.box.current?.style.setProperty("min-height", `${height}px`);
    else this.giveBack();
  }

  override componentDidMount(): void {
    for (const act of ["pointerover", "keydown"]) document.addEventListener(act, this.giveBack);
  }

  override componentWillUnmount(): void {
    for (const act of ["pointerover", "keydown"]) document.removeEventListener(act, this.giveBack);
  }

  override render(): ReactNode {
    return <div ref={this.box}>{this.props.children}</div>;
  }

  private readonly giveBack = (): void => {
    if (!this.isHeld()) this.box.current?.style.removeProperty("min-height");
  };

  private isHeld(): boolean {
    const section = this.box.current?.parentElement;
    return this.props.isWaiting || (isAimedAt(document.documentElement) && section?.matches(":has(~ :hover)") === true);
  }
}
