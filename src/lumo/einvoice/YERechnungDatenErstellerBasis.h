#pragma once
#include <optional>

#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YFormatServer.h"
#include "platform/trade/YAtLangtextExportFormat.h"
#include "platform/trade/YAtPictureExportFormat.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YProzent.h"
#include "platform/trade/YVisitor.h"

// A line of an electronic invoice, before a country gives it its form.
struct Y_ERechnungZeile {
  Y_LStringW Kennung{}, ArtikelNr{}, KurzBez{}, LangText{};
  Y_LStringW Beschreibung{};       // where it is more than the short designation
  std::optional<Y_Menge> Menge{};  // none: a lump sum
  Y_Currency Preis{}, Netto{};     // of one unit, and of all
  Y_ID MwstKey{};
  std::optional<Y_Prozent> Satz{};  // none: the one that the key has now
};

// What the creators of all countries share: the state of a run, and how values go into the tree. There the XML
// attributes of an element are the values of its sequence "att_list", and its own text beside them is "att_value".
class Y_ERechnungDatenErstellerBasis : public Y_DataVisitor {
  Y_CLASSNAME(Y_ERechnungDatenErstellerBasis)
  Y_ERechnungDatenErstellerBasis(Y_ExchangeItemClass& root, IWorkerThread* thread) : Y_DataVisitor(thread, &root) {}
  explicit Y_ERechnungDatenErstellerBasis(IWorkerThread* thread) : Y_DataVisitor(thread) {}
  static Y_LStringW GetAttributListTag() { return L"att_list"; }

  // For the walks over the tables of a document. False: the line may be written, but it is wrong.
  const Y_LumoAnsicht& GetAnsicht() const { return m_ansicht; }
  virtual bool AddZeile(const Y_ERechnungZeile& zeile) = 0;

 protected:
  using Item = Y_ExchangeItemClass;
  using Sequence = Y_ExchangeItemSequence;
  static constexpr Y_Currency s_cent{0, 100};  // what a receiver allows for rounding
  static constexpr wchar_t s_signaturNamespace[] = L"http://www.w3.org/2000/09/xmldsig#";
  static constexpr wchar_t s_instanzNamespace[] = L"http://www.w3.org/2001/XMLSchema-instance";

  // The beginning of a run
  bool LoadSettings(const X_Blob& archive, Y_Record& settings);
  bool Init(IBeleg* beleg);  // its VAT settings, and the two below
  bool InitWaehrung(const Y_Waehrung* waehrung);
  bool InitFormatServer(const IRegionalschema* region, const Y_LStringW& isoSprache);

  // Writing; false without a node. An empty value is left out unless it is forced.
  static bool AddAttributData(Sequence* element, const Y_LStringW& name, const Y_LStringW& wert);
  static bool AddValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_LStringW& wert, bool force = false);
  static bool AddValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_Currency& wert, bool force = false);
  static bool AddValue(Y_ExchangeNode* node, const Y_LStringW& key, const Y_Date& wert, bool force = false);

  // "2026-03-05" and "-1234.50"; empty before Init
  Y_LStringW GetValueFormattedAsDate(const Y_Date& datum) const;
  Y_LStringW GetValueFormattedAsPreis(const Y_Currency& betrag) const;
  Y_LStringW GetValueFormattedAsPreis(double betrag) const;
  static Y_LStringW GetValueFormattedAsProzent(const Y_Prozent& prozent, int stellen);
  static Y_LStringW GetValueFormattedAsUnit(const Y_Menge& menge, int stellen);
  static Y_LStringW GetValueFormattedAsUnit(double menge, int stellen);

  // Whether the quantity, written with these decimals, times the price is at most a cent off the total: so a receiver
  // checks a line, and the Italian exchange system does so exactly.
  static bool AddsUp(double menge, int stellen, Y_Currency preis, Y_Currency gesamt);
  // The price, or the one that the total comes from where no decimals of the quantity make it add up.
  Y_LStringW GetEinzelPreis(double menge, int stellen, Y_Currency preis, Y_Currency gesamt) const;

  // What the invoice is made from. An address without a country is in that of the partner.
  static Y_Anschrift GetAnschriftDesKaeufers(const IBeleg& beleg);
  // What the format must know of who sells and who buys. Without one of these, or with a tax number that is none, no
  // receiver takes the invoice, and the user hears the hint.
  void CheckPartei(const Y_LStringW& hinweis, bool steuerId, std::initializer_list<Y_LStringW> angaben);
  static Y_LStringW GetMerkmalWert(const X_Id& merkmal, const Y_MerkmalZuordnungListe& merkmale,
                                   const Y_LStringW& vorgabe);
  static Y_LStringW GetMerkmalWert(const X_Id& merkmal, const Y_MerkmalZuordnungListe& merkmale, bool vorgabe);
  static Y_LStringW GetErstenText(std::initializer_list<Y_LStringW> texte);  // that is more than blanks
  static const Y_ItKontakt* FindTelefon(const Y_ItKontaktListe& kontakte);   // else the mobile one
  static Y_LStringW GetNummer(const Y_LStringW& getippt);  // of an account or a taxpayer, as authorities write it
  const IMandant* GetMandant();                            // null: there is none, which is an error
  bool IsOhneSteuer() const;                               // without VAT, or the recipient owes it
  bool GetMwstSatz(const Y_ID& key, Y_Prozent& satz);      // 0 % while no VAT is calculated
  bool RequireDatum(const IBeleg& beleg);                  // false: the user has cleared it, which is an error
  // None, or another sum than the document's, is an error: no receiver takes that.
  bool RequireZeilen(const Sequence* zeilen, const Y_LStringW& betrag, Y_Currency summe, Y_Currency toleranz);

  Y_LumoAnsicht m_ansicht = Y_LumoAnsicht::Mandant();
  const Y_MwstSettings* m_mwstSettings = nullptr;  // these two are the document's
  const Y_Waehrung* m_waehrung = nullptr;

 private:
  bool PasstInsFormat();  // false: an error, since what neither format can hold would be missing in the invoice

  std::optional<Y_CurrencyFormat> m_preisFormat;
  std::optional<Y_DateFormat> m_datumsFormat;
};
