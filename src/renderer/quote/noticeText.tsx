import type { ReactNode } from "react";
import { Answers } from "../controls/answers";

interface NoticeTextProps {
  readonly text: string;
  /** The part of it that is answered. Unless given, all. */
  readonly question?: string | undefined;
  readonly news: "problem" | boolean | undefined;
  /** The button that answers it. */
  readonly children?: ReactNode;
}

/** It begins beside its button and goes on below it. */
export function NoticeText({ text, question = text, news, children }: NoticeTextProps) {
  return (
    <>
      {children && <Answers question={question}>{children}</Answers>}
      <p data-news={news}>{text}</p>
    </>
  );
}
