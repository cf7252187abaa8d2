import type { ReactNode } from "react";
import { Answers } from "../controls/answers";

interface NoticeTextProps {
  readonly text: string;
  readonly news: "problem" | boolean | undefined;
  /** The button that answers it. */
  readonly children?: ReactNode;
}

/** It begins beside its button and goes on below it. */
export function NoticeText({ text, news, children }: NoticeTextProps) {
  return (
    <>
      {children && <Answers question={text}>{children}</Answers>}
      <p data-news={news}>{text}</p>
    </>
  );
}
