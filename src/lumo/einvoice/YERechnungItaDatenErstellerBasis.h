#pragma once
#include "lumo/einvoice/YERechnungDatenErstellerBasis.h"
#include "platform/calc/YExportSettings.h"

// The form of an Italian e-invoice (FatturaPA 1.2): its texts, its codes for a rate of 0 %, and the detail line.
class Y_ERechnungItaDatenErstellerBasis : public Y_ERechnungDatenErstellerBasis {
  Y_CLASSNAME(Y_ERechnungItaDatenErstellerBasis)
  Y_ERechnungItaDatenErstellerBasis(Y_ExchangeItemClass& root, IWorkerThread* thread)
      : Y_ERechnungDatenErstellerBasis(root, thread) {}
  explicit Y_ERechnungItaDatenErstellerBasis(IWorkerThread* thread);  // with a body of its own as its root
  bool AddZeile(const Y_ERechnungZeile& zeile) override;              // numbered on from those that are there

  // Of the creators of lines, whose root is the body of the invoice; null until one of them has run.
  Sequence* GetDatiBeniServizi() { return GetZiel()->GetItemSequence(L"datibeniservizi"); }
  static Y_LStringW GetEinheitKurzBez(const IEinheit* einheit);  // in ASCII, at most 10 characters

 protected:
  // The beginning of a creator of lines. False also when the worker has to abort.
  bool Begin(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_ERechnungItExportSettings& settings);

  // Left out where the format does not know such a value: for an account number that is no IBAN, the exchange system
  // would refuse the whole invoice.
  static void AddOptional(Item& item, const Y_LStringW& key, const Y_LStringW& wert);
  // All that the format allows
  static Y_LStringW ToLatin1(const Y_LStringW& text, std::size_t laenge = std::wstring::npos);
  Y_LStringW GetNatura(const Y_LStringW& mwstKurzBez) const;  // why there is no tax: "N3.2" of "N3.2 EU-Lieferung"
  Y_Prozent GetBerechnetenSatz(const Y_AbschlagZahlungsEntry& line) const;  // at which it has been taxed
  // What is to be paid under each VAT key and rate. The exchange system wants the tax of a sum to be that of its rate,
  // give or take a cent. But what is left of it carries the roundings of all down payments, and more where they were
  // billed at two rates and paid in part: the net amount then is what the gross amount holds, and so is the deduction.
  std::vector<Y_SummeJeMwstEntry> GetSummenJeSatz(const IBeleg& beleg) const;
  Y_Currency GetAbgezogenesNetto(const Y_AbschlagZahlungsEntry& line) const;

  Y_ERechnungItExportSettings m_settings;

 private:
  Y_SummenJeMwstListe GetZahlbar(const IBeleg& beleg) const;  // under each VAT key, as the terms of payment hold it
  std::vector<Y_SummeJeMwstEntry> CollectSummen(const IBeleg& beleg) const;
  Y_Currency GetImponibile(const Y_SummeJeMwstEntry& summe) const;
  void AddMengeUndPreis(Item& line, const Y_ERechnungZeile& zeile) const;
};
