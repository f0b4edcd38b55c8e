/*
 * Declares the creator that joins the German tools of one base with the document visitor of the
 * other. The host calls DoWork, the visited document comes back through VisitBeleg, and that calls
 * the private parts in turn. The parts share the settings and the view of the run, and write into
 * the main sequence that is passed to them.
 */
#pragma once
#include "lumo/einvoice/IBelegERechnungDatenErsteller.h"
#include "lumo/einvoice/YERechnungDeuDatenErstellerBasis.h"

// The German e-invoice of a document: the sequence "invoice" or "creditnote" below the root. All its parts are written
// even when one of them fails.
class Y_BelegERechnungDeuDatenErsteller : public Y_ERechnungDeuDatenErstellerBasis,
                                          public IBelegERechnungDatenErsteller {
  Y_CLASS(Y_BelegERechnungDeuDatenErsteller)
  Y_BelegERechnungDeuDatenErsteller(IWorkSpace*, Y_ExchangeItemClass& root, IWorkerThread* thread)
      : Y_ERechnungDeuDatenErstellerBasis(root, thread) {}

  bool DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat& langtextFormat,
              const Y_AtPictureExportFormat& bildFormat, const X_Blob& settings) override;
  // The interface's pure methods are answered with the visitor's own error and hint, so the host
  // reads what the parts have reported there.
  Y_Error& GetError() override { return Y_Visitor::GetError(); }
  Y_Error& GetHint() override { return Y_Visitor::GetHint(); }

 private:
  bool VisitBeleg(IBeleg& beleg) override;

  // The document
  void AddNamespaceData(Sequence& main) const;
  void AddHeaderData(const IBeleg& beleg, Sequence& main) const;
  Y_LStringW GetCodeForBelegArt(const Y_AtVKBelegArt& art) const;
  // The lines must be complete, because their rates decide which subtotals are written.
  bool AddVatBreakdownData(const IBeleg& beleg, const Sequence& lines, Sequence& main) const;
  bool AddVatSubtotal(const Y_MwstSummenListEntry& summe, Sequence& breakdown) const;
  bool AddDocumentTotals(const IBeleg& beleg, Sequence& main);
  bool AddInvoiceLines(const IBeleg& beleg, Item& root);
  bool AddAbschlagsZahlungLines(const IBeleg& beleg, Item& root);
  bool AddSummenLines(const IBeleg& beleg, Item& root);
  bool CheckEinheiten(const Sequence& lines);

  // Parties and payment
  bool AddSellerData(Sequence& main);
  void AddBuyerData(const IBeleg& beleg, Sequence& main);
  // Serves seller and buyer alike. It is static, as what it writes comes from its arguments.
  static void AddParty(const Y_Anschrift& anschrift, const Y_LStringW& steuerId, const Y_LStringW& steuerArt,
                       const Y_ItKontaktListe& kontakte, Item& party);
  static void AddAddressData(const Y_Anschrift& anschrift, Item& address);
  bool AddPaymentData(const IBeleg& beleg, Sequence& main);
  bool AddCreditTransferData(Sequence& instructions);
  static Y_LStringW GetCodeForZahlungsArt() { return L"58"; }  // SEPA credit transfer
  bool AddPaymentTermsData(const IBeleg& beleg, Item& terms) const;
  // The basis is the amount that the percentage applies to, not the discount itself.
  Y_LStringW GetSkontoText(const Y_Skontoeintrag& skonto, Y_Currency basis) const;
};
