/**
 * Typical tasks as sequences of intents and requests. Arguments follow a colon, with "|" between alternatives. Missing
 * arguments and "*" are taken from the panel's state.
 */
export const ERRANDS: readonly string[] = [
  // Payments
  `switchMode:quotes selectDocument:6000039|6000022|6000005 startCheckout startCheckout checkStartAgain checkCheckout
   cancelCheckout startCheckout`,
  `switchMode:quotes selectDocument beginPaymentRequest setPaymentAmount:*:25.00 requestPayment requestPayment
   checkPaymentLink retryPaymentLink cancelPaymentLink`,
  `switchMode:quotes selectDocument:6000034 beginPackage toggleQuoteInPackage:6000029 setPackageCharge:6000034:25.00
   setPackageCharge:6000029:30.00 createPackageLink createPackageLink refreshPackage createPackageLink closePackage`,
  `showSquareSales:sales claimSquareSale retrySquareOperation setSquareTab:review actOnSquareReview
   actOnSquareReview:*:resolve retrySquareOperation forgetSquareOperation closeSquareSales`,
  `switchMode:invoices selectDocument openSquareClaim claimSquareSale claimSquareSale closeSquareClaim`,
  // Refunds, sales orders and pickups
  `switchMode:invoices selectDocument:6300022|6300019 openRefund refundEverything refundReason:*:Damaged startRefund
   startRefund checkRefund checkRefund beginHandBack confirmRefund checkRefund confirmRefund`,
  `switchMode:invoices selectDocument:6300016|6300014 openRefund refundEverything refundReason:*:Damaged startRefund
   checkRefund beginHandBack beginHandBack abandonHandBack abandonHandBack beginHandBack`,
  `switchMode:invoices selectDocument:6300016|6300014 openRefund refundEverything refundReason:*:Damaged startRefund
   checkRefund checkRefund checkRefund closeRefundReview closeRefundReview`,
  `switchMode:invoices selectDocument:6300003 openRefund refundKind:*:exchange refundEverything refundQuote:*:QT-00039
   refundReason:*:Damaged planRefundAgain startRefund startRefund checkRefund`,
  `showSalesOrders openSalesOrder:6000029 typeSalesOrderFix:6000029:email:ann@mail.example
   fixSalesOrderContact:6000029:email
   typeSalesOrderFix:6000029:deliveryMethod:Pickup chooseSalesOrder:6000029:deliveryMethod submitSalesOrder:6000029
   recheckSalesOrder:6000029 submitSalesOrder:6000029 submitSalesOrder:6000029 closeSalesOrders`,
  `showPickups pickupAction pickupAction refreshPickups pickupAction closePickups`,
  // Messages to customers
  `switchMode:quotes selectDocument messageDocument:*:email updateMessage:to:ann@mail.example sendMessage sendMessage
   sendMessage closeMessage`,
  `switchMode:invoices selectDocument showPdf sendPdf:text updateMessage:to:6145550100 sendMessage sendMessage closePdf`,
  // Changes of records
  `switchMode:quotes selectDocument:6000039|6000027 editSelected updateRecordEdit:notes updateRecordLine:*:quantity:3
   saveEdit confirmEdit saveEdit closeEdit`,
  `switchMode:quotes selectDocument:6000039|6000027 editSelected updateRecordEdit:salespersonID:460001|460002|460003
   saveEdit saveEdit reopenEdit saveEdit closeEdit`,
  `switchMode:quotes selectDocument:6000039 editSelected chooseQuoteDeal:7500011|7500012 linkQuoteDeal linkQuoteDeal
   reopenQuoteDeal unlinkQuoteDeal unlinkQuoteDeal closeEdit`,
  `switchMode:customers selectCustomer editSelected updateCustomerEdit:phone saveEdit confirmEdit saveEdit closeEdit`,
  `switchMode:items selectItem editSelected updateItemEdit:rate:25.00 saveEdit confirmEdit saveEdit closeEdit`,
  `switchMode:paymentsReceived selectDocument editSelected updatePaymentEdit:reference removePaymentInvoice saveEdit
   confirmEdit saveEdit closeEdit`,
  `switchMode:packages selectDocument:6400019|6400018|6400015 editSelected updatePackageEdit:carrier:Truck saveEdit confirmEdit closeEdit`,
  // New quotes
  `switchMode:items selectItem addSelectedToQuote switchMode:customers selectCustomer addSelectedToQuote
   toggleQuoteComposer setQuantity createOrOpenQuoteDraft createOrOpenQuoteDraft setRate createOrOpenQuoteDraft`,
  `switchMode:items selectItem addSelectedToQuote startNewCustomerQuote updateNewCustomer
   createOrOpenQuoteDraft createOrOpenQuoteDraft retryCheckedStep createOrOpenQuoteDraft differentNewCustomer`,
  `switchMode:items selectItem addSelectedToQuote toggleQuoteComposer openTrim setTrimIncluded typeTrimLength
   setTrimOnQuote openReplace tickReplaceLine pickFirstReplacement applyReplace undoQuote redoQuote clearQuote`,
  `requestPasteList matchList:B30_WS:*:a setListQuantity chooseListItem addList:*:a closeList undoQuote`,
  `reviewHandOff importQuoteText matchList:*:*:a addList:*:a handOffReviewClosed undoQuote`,
  `toggleQuoteComposer openDescribe draftQuote:B30 answerDraftQuestion applyDraft runDraftFollowUp undoDraft`,
  `toggleQuoteComposer setShippingDestination calculateShipping selectPriceList setDiscountKind setDiscountText
   setTaxMode selectTax makeQuotePicture closePicture`,
];
