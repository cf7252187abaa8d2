/*
 * Passes the panel's PDF intents on to `pdf` of the app model. `sendPdf` ignores a value that
 * `MessageChannel` doesn't accept as a channel.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { MessageChannel } from "../../core/messages/messageChannel";
import type { PdfIntents } from "../../core/pdf/pdfView";

export function pdfIntents({ pdf }: AppModel): IntentTable<PdfIntents> {
  return {
    showPdf: () => pdf.open(),
    closePdf: () => pdf.close(),
    sendPdf: channel => {
      if (MessageChannel.isChannel(channel)) pdf.send(channel);
    },
  };
}
