/**
 * What people come for, as the intents and requests that lead there. The arguments after a colon are given, all others are drawn
 * from what the panel shows. "*" leaves one out.
 */
export const ERRANDS: readonly string[] = [
  // Money comes in.
  `switchMode:quotes selectDocument startCheckout checkStartAgain checkCheckout cancelCheckout startCheckout`,
  `switchMode:quotes selectDocument beginPaymentRequest setPaymentAmount:25.00 requestPayment requestPayment
   checkPaymentLink retryPaymentLink cancelPaymentLink`,
  `switchMode:quotes selectDocument beginPackage toggleQuoteInPackage setPackageCharge:*:25.00 toggleDeduction
   createPackageLink createPackageLink closePackage`,
  `showSquareSales:sales claimSquareSale retrySquareOperation setSquareTab:review actOnSquareReview
   actOnSquareReview:*:resolve retrySquareOperation forgetSquareOperation closeSquareSales`,
  `switchMode:invoices selectDocument openSquareClaim claimSquareSale claimSquareSale closeSquareClaim`,
  // Money and goods go out.
  `switchMode:invoices selectDocument openRefund refundEverything refundLine:*:received:1 refundReason:Damaged
   startRefund startRefund checkRefund beginHandBack confirmRefund checkRefund confirmRefund`,
  `switchMode:invoices selectDocument openRefund refundKind:exchange refundLine:*:uncollected:1 refundQuote
   refundReason:Damaged startRefund planRefundAgain startRefund beginHandBack abandonHandBack`,
  `showSalesOrders openSalesOrder checkSalesOrder recheckSalesOrder typeSalesOrderFix:*:phone fixSalesOrderContact:*:phone
   typeSalesOrderFix:*:deliveryMethod:Truck chooseSalesOrder:*:deliveryMethod acknowledgeSalesOrder
   acknowledgeSalesOrder overrideSalesOrder submitSalesOrder submitSalesOrder closeSalesOrders`,
  `showPickups pickupAction pickupAction refreshPickups pickupAction closePickups`,
  // A customer hears from the shop.
  `switchMode:quotes selectDocument messageDocument:*:email updateMessage:to:ann@mail.example sendMessage sendMessage
   sendMessage closeMessage`,
  `switchMode:invoices selectDocument showPdf sendPdf:text updateMessage:to:6145550100 sendMessage sendMessage closePdf`,
  // Records change.
  `switchMode:quotes selectDocument editSelected updateRecordEdit:notes updateRecordLine:*:quantity:3 saveEdit confirmEdit
   saveEdit closeEdit`,
  `switchMode:customers selectCustomer editSelected updateCustomerEdit:phone saveEdit confirmEdit saveEdit closeEdit`,
  `switchMode:items selectItem editSelected updateItemEdit:rate:25.00 saveEdit confirmEdit saveEdit closeEdit`,
  `switchMode:paymentsReceived selectDocument editSelected updatePaymentEdit:reference removePaymentInvoice saveEdit
   confirmEdit saveEdit closeEdit`,
  `switchMode:packages selectDocument editSelected updatePackageEdit:carrier:Truck saveEdit confirmEdit closeEdit`,
  // A quote is made.
  `switchMode:items selectItem addSelectedToQuote switchMode:customers selectCustomer addSelectedToQuote
   toggleQuoteComposer setQuantity createOrOpenQuoteDraft createOrOpenQuoteDraft setRate createOrOpenQuoteDraft`,
  `switchMode:items selectItem addSelectedToQuote startNewCustomerQuote updateNewCustomer selectPipeline selectCampaign
   createOrOpenQuoteDraft createOrOpenQuoteDraft retryCheckedStep createOrOpenQuoteDraft differentNewCustomer`,
  `switchMode:items selectItem addSelectedToQuote toggleQuoteComposer openTrim setTrimIncluded typeTrimLength
   setTrimOnQuote openReplace tickReplaceLine pickFirstReplacement applyReplace undoQuote redoQuote clearQuote`,
  `requestPasteList matchList:B30_WS:*:a setListQuantity chooseListItem addList:*:a closeList undoQuote`,
  `reviewHandOff importQuoteText matchList:*:*:a addList:*:a handOffReviewClosed undoQuote`,
  `toggleQuoteComposer openDescribe draftQuote:B30 answerDraftQuestion applyDraft runDraftFollowUp undoDraft`,
  `toggleQuoteComposer setShippingDestination calculateShipping selectPriceList setDiscountKind setDiscountText
   setTaxMode selectTax makeQuotePicture closePicture`,
];
