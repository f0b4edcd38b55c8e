#pragma once
#include "lumo/einvoice/IBelegERechnungDatenErsteller.h"
#include "lumo/einvoice/YERechnungItaDatenErstellerBasis.h"
#include "platform/calc/YZuordnung.h"

// The Italian e-invoice of a document: the root becomes its root element, with header and body. All its parts are
// written even when one of them fails.
class Y_BelegERechnungItaDatenErsteller : public Y_ERechnungItaDatenErstellerBasis,
                                          public IBelegERechnungDatenErsteller {
  Y_CLASS(Y_BelegERechnungItaDatenErsteller)
  Y_BelegERechnungItaDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass& root, IWorkerThread* thread);

  bool DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat& langtextFormat,
              const Y_AtPictureExportFormat& bildFormat, const X_Blob& settings) override;
  Y_Error& GetError() override { return Y_Visitor::GetError(); }
  Y_Error& GetHint() override { return Y_Visitor::GetHint(); }

 protected:
  bool ProcessBeleg(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat& langtextFormat,
                    const Y_AtPictureExportFormat& bildFormat, const Y_ERechnungItExportSettings& settings);
  bool IsKundePrivato() const;  // unless his characteristic says no

 private:
  bool VisitBeleg(IBeleg& beleg) override;

  // The header: who transmits, who sells, who buys
  bool AddHeaderData(const IBeleg& beleg, Item& root);
  void AddDatiTrasmissione(const IBeleg& beleg, const IMandant* mandant, Item& header) const;
  static Y_LStringW GetFormatoTrasmissione() { return L"FPR12"; }  // not to an authority
  Y_LStringW GetCodiceDestinatario() const;
  Y_LStringW GetCodiceFiscaleDesKunden() const;
  void AddPecDestinatario(const IBeleg& beleg, Item& trasmissione) const;
  static void AddCedentePrestatore(const IMandant& mandant, Item& cedente);
  static Y_LStringW GetRegimeFiscale() { return L"RF01"; }  // the ordinary one
  void AddCessionarioCommittente(const IBeleg& beleg, Item& header) const;
  void AddCessionarioDatiAnagrafici(const IBeleg& beleg, Item& dati) const;
  static void AddIdFiscaleIva(const Y_Anschrift& anschrift, const Y_LStringW& umstId, Item& id);
  static void AddSede(const Y_Anschrift& anschrift, Item& parent);
  static void AddContatti(const IMandant& mandant, Item& contatti);
  static Y_LStringW GetTelefonNummer(const Y_LStringW& text);
  static Y_LStringW GetCap(const Y_Anschrift& anschrift);  // its postcode. It must have five digits.

  // The body
  bool AddBodyData(const IBeleg& beleg, Item& root);
  void AddDatiGenerali(const IBeleg& beleg, Item& body) const;
  static Y_LStringW GetTipoDocumento(const Y_AtVKBelegArt& art);
  static void AddCausale(const Y_LStringW& text, Sequence& documento);
  bool AddInvoiceLines(const IBeleg& beleg, Item& body);
  bool AddAbschlagsZahlungLines(const IBeleg& beleg, Item& body);
  bool AddLines(Y_PosTab* posTab, Y_SumTab* sumTab, Item& body);
  bool DoLinesAddUp(const IBeleg& beleg, const Sequence& lines) const;
  bool AddSummenLines(Y_SumTab* sumTab, Item& body);
  bool AddDatiRiepilogo(const IBeleg& beleg, Item& body) const;
  void AddRiepilogo(const IBeleg& beleg, const Y_SummeJeMwstEntry& summe, Sequence& parent) const;
  static Y_LStringW GetEsigibilitaIva() { return L"I"; }  // the tax is due at once
  bool AddDatiPagamento(const IBeleg& beleg, Item& body);
  static Y_LStringW GetCondizioniPagamento(const IBeleg& beleg);
  bool AddDettaglioPagamento(const IBeleg& beleg, Item& pagamento);
  static bool AddIstitutoFinanziario(const IMandant* mandant, Item& dettaglio);

  IWorkSpace* const m_workSpace;
  Y_MerkmalZuordnungListe m_merkmale{L"partysvc"};  // of the partner
};
