import { Answers } from "../controls/answers";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";

/** Warns that Square sales aren't being recorded in Books. The user can go on working. */
export function SquareBanner({ text }: { readonly text: string }) {
  return (
    <div className="banner unasked" title={text}>
      <Icon name="exclamationmark.triangle" size={16} />
      <span data-news="problem">{text}</span>
      <Answers question={text}>
        <Button kind="plain" small onClick={() => send("showSquareSales", "review")}>
          Review
        </Button>
      </Answers>
    </div>
  );
}
