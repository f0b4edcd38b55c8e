/*
 * Builds entries for a quote and reads back their prices, texts and messages for the tests. An
 * entry is made for an owner, filled from master data or from an exchange item, and stays with the
 * caller until Add hands it to the list of its document. Changed measures have to be marked and
 * updated before a price is read, which SetMasse does in that order. Steps that a test merely
 * relies on go through Verlange, together with a few words on what was being done.
 */
#pragma once
#include "lumo/entries/YSumZubehoerEntry.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "support/TestBeleg.h"

// A quote, with the means to make entries of every kind for it
class EntryFixture : public TestBeleg {
 public:
  using Item = Y_ExchangeItemClass;
  using TestBeleg::AddFenster, TestBeleg::posTab, TestBeleg::TestBeleg;

  template <class Kind, class Owner>
  static std::unique_ptr<Kind> Make(Owner* owner) {
    // The owner is only told to the entry; nothing is inserted into the owner here.
    return std::make_unique<Kind>(Y_KidFactory::GetNewKid(), owner);
  }
  template <class Kind, class Owner>
  std::unique_ptr<Kind> Fill(Owner* owner, Item& daten) {
    auto entry = Make<Kind>(owner);
    Y_ErrorLog log;
    const bool ok = entry->SetPosTabEntryData(daten, log);
    // A mere warning counts as a failure too, so a test that expects one has to call
    // SetPosTabEntryData itself.
    Verlange(ok && log.IsEmpty(), "filling: " + Text(log));
    return entry;
  }
  template <class Kind, class Owner>
  std::unique_ptr<Kind> Fill(Owner* owner, const Y_ID& artikel) {
    return Fill<Kind>(owner, *Artikel::CreateDaten(artikel));
  }
  template <class Kind>
  Kind& Add(std::unique_ptr<Kind> position) {
    // The reference is taken before the pointer is moved into the list, since position is empty
    // afterwards.
    Kind& added = *position;
    Verlange(position->GetPosTab()->AddTail(std::move(position)), "adding a position");
    return added;
  }
  Y_SumZubehoerEntry& AddSumme(const Y_ZubehoerEntry& vorbild) {
    auto summe = Make<Y_SumZubehoerEntry>(posTab);
    Verlange(summe->SetRefZubehoerTo(&vorbild), "making a sum");
    return Add(std::move(summe));
  }
  Y_ListPos PosOf(const IPosTabEntry& entry) const {
    Y_ListPos pos;
    posTab->pFindKey(entry.GetKid(), pos);
    return pos;
  }
  // A height of 0 leaves the second measure as it is. Quantity and position are both marked as
  // changed before Update, so that the new measures reach the price.
  void SetMasse(IPositionEntry& position, double breite, double hoehe = 0) {
    Y_ArtikelMenge& menge = position.GetDaten().m_artikelMenge;
    menge.GetEinzelMengen().pElement(1)->SetMassDaten(breite, NoError());
    if (hoehe > 0) menge.GetEinzelMengen().pElement(2)->SetMassDaten(hoehe, NoError());
    menge.SetDirty(nullptr);
    position.SetDirty(IPosTabEntry::CauseVermassung);
    Update(position);
  }

  double Summe() const {
    // Brings the document up to date first, so that changes made just before are part of the sum.
    beleg->AktualisiereAlles();
    return beleg->GetBelegPositionsSumme(Mandant).ToDouble();
  }
  static double Preis(const IPosTabEntry& entry) { return entry.GetAuszuweisendenEinzelPreis(Mandant).ToDouble(); }
  static Y_LStringW LangText(const IPosTabEntry& entry, const Y_LStringW& sprache = L"de") {
    Y_ArchiveRef renewed;
    Y_LStringW text;
    // Called for its effect on the entry: what it writes to the archive is dropped, and the text
    // is then read in the wanted language.
    entry.GetLangText(renewed, Mandant);
    entry.GetMultiLanguageLangText().GetText(sprache, text, NoError());
    return text;
  }
  static std::string Text(const Y_ErrorLog& log) {
    Y_Error error;
    log.ToError(error);
    return error.ToString().ToUtf8();
  }
  static bool Has(const Y_ErrorLog& log, const Y_LStringW& key) {
    Y_Error error;
    log.ToError(error);
    return std::ranges::any_of(error.ErrorItemListe(), [&](const Y_ErrorItem& item) { return item.GetKey() == key; });
  }

  // A line of a foreign order: 2 pieces of "FREMD" at 40.00
  static Item CreateFremdeZeile(const Y_LStringW& className) {
    Item zeile(className);
    for (const auto& [key, text] : std::initializer_list<std::pair<Y_LStringW, Y_LStringW>>{
             {L"pos", L"7"},
             {L"zub", L"1"},
             {L"nr", L"FREMD"},
             {L"kurzbez", L"Fremdteil"},
             {L"einheit", YGetEinheitenServer().GetEntry(Stammdaten::Stueck)->GetKurzBez()},
             {L"vermassung", Y_AtVermassungsArt::Anzahl().Get()},
             {L"mengenbasis", Y_AtMengenBasis::Handeingabe().Get()},
             {L"auswertbasis_art", L"Y_PreisAusEinzelPreisAuswertung"},
             {L"preismodus", L"BESTELLUNG"},
             {L"preis_darst", Y_AtZubehoerPreisDarst::EinzelPreis().Get()},
             {L"montageart", Y_AtMontageArt::Eigenmontage().Get()}})
      zeile.AddItem(key, text);
    // The table above holds texts only; number, flags, quantity and price are added with types of
    // their own.
    zeile.AddItem(L"stk", 2);
    zeile.AddItem(L"intern", false);
    zeile.AddItem(L"aufmass", false);
    zeile.AddItem(L"menge", 1.0);
    zeile.AddItem(L"a_preis", Betrag(40));
    zeile.AddNew<Y_ExchangeItemSequence>(L"masse");
    return zeile;
  }
};
