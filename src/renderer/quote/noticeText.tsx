import type { ReactNode } from "react";
import { Answers } from "../controls/answers";

interface NoticeTextProps {
  readonly text: string;
  /**
   * Part of `text`, word for word, that the notice's buttons answer. Screen readers use it as their label. Default: the
   * whole text.
   */
  readonly question?: string | undefined;
  /** Set if screen readers have to announce the text. */
  readonly news?: "problem";
  /** Buttons that answer the notice. */
  readonly children?: ReactNode;
}

/** Text that starts beside its buttons and continues below them. */
export function NoticeText({ text, question = text, news, children }: NoticeTextProps) {
  return (
    <>
      {children && <Answers question={question}>{children}</Answers>}
      <p data-news={news}>{text}</p>
    </>
  );
}
