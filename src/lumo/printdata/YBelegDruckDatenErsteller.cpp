/*
 * Fills the print data of a document. DoWork chooses between the document and a reduced copy of
 * it, and Visit leads to the method for its kind. That method names the blocks it wants, which
 * Print writes in a fixed order after the head data, and some kinds then add lists of the
 * documents they were made from. The blocks share the view and text format set by DoWork, and
 * leave positions, deductions, totals and weight to separate creators whose errors are passed on.
 */
#include "lumo/printdata/YBelegDruckDatenErsteller.h"

#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/printdata/YAbzTabDruckDatenErsteller.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/printdata/YPosTabDruckDatenErsteller.h"
#include "lumo/printdata/YSumTabDruckDatenErsteller.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/production/YPosTabGewichtErmittler.h"
#include "lumo/totals/YAlteSummen.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/core/YAnswerScope.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YYtradeModulHelper.h"

using namespace Y_DruckItem;
using Manager = Y_VorgangManager;

namespace {
// Describes one list of predecessors: the key of the list, the key of each entry in it, and the
// error to report when the search for them fails.
struct VorgaengerListe {
  Y_LStringW Key, EintragsKey, Fehler;
  bool MitSummen = true;
};
constexpr VorgaengerListe s_angebote{L"angebote", L"angebot", L"ERF_HINT_FIND_VORG_ANGEBOT_FAILED"};
constexpr VorgaengerListe s_auftraege{L"auftraege", L"auftrag", L"ERF_HINT_FIND_VORG_AUFTRAG_FAILED"};
// The false leaves a delivery note in the list with its number and date only, without totals and
// payment.
constexpr VorgaengerListe s_lieferscheine{L"lieferscheine", L"lieferschein", L"ERF_HINT_FIND_VORG_LIEFERSCHEIN_FAILED",
                                          false};
constexpr VorgaengerListe s_rechnungen{L"rechnungen", L"rechnung", L"ERF_HINT_FIND_VORG_RECHNUNG_FAILED"};
}  // namespace

bool Y_BelegDruckDatenErsteller::DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht, X_Int32 nachtrag,
                                        const Y_AtLangtextExportFormat& textFormat, const Y_AtPictureExportFormat&) {
  if (!beleg) return false;
  m_ansicht = ansicht;
  m_textFormat = textFormat;
  // With 2, a copy for supplement 2 is printed. With 0, a copy without supplements is printed, but
  // only if the document contains such positions. Otherwise the document itself is visited and no
  // copy is made.
  if (nachtrag.GetValue() > 0)
    return PrintKopie(Manager::CreateBelegForNachtrag(beleg->GetVorgang(), beleg, nachtrag.GetValue()));
  if (!nachtrag.IsNull() && beleg->ContainsNachtragsPositionen())
    return PrintKopie(Manager::CreateBelegOhneNachtrag(beleg->GetVorgang(), beleg));
  return beleg->Visit(*this);
}

// The copy goes through Visit again and so is printed by the method for its own kind. It lives
// only until the print is done, and null means that it could not be made.
bool Y_BelegDruckDatenErsteller::PrintKopie(std::unique_ptr<IBeleg> kopie) {
  return kopie ? kopie->Visit(*this) : YFail(GetError(), L"LUMO_ERR_DRUCK_KOPIE_FAILED");
}

// ---- The documents that one was made from

bool Y_BelegDruckDatenErsteller::AddVorgaenger(const auto* beleg, auto ermittle, const auto& liste,
                                               bool& vollstaendig) {
  Y_BelegListe vorgaenger;
  // Has to exist before the search starts, because AreComplete judges the answers that came in
  // since then.
  const Y_AnswerScope answers;
  // A search that fails ends the print with false, while a gap in the list only clears
  // vollstaendig. That flag is never set back to true here, so one variable can serve several
  // lists in a row.
  if (!ermittle(beleg, beleg->GetVorgang(), vorgaenger)) return YFail(GetError(), liste.Fehler);
  vollstaendig &= answers.AreComplete(GetError());  // one that cannot be read is missing from the list
  // Created even if no predecessor was found, so the key is there with an empty list.
  auto& items = GetZiel()->AddNew<Y_ExchangeItemSequence>(liste.Key);
  // The &= does not short-circuit: after an entry that failed, the remaining ones are still
  // written.
  for (const IBeleg* einer : vorgaenger)
    vollstaendig &=
        VorgaengerDataToExchangeItem(*einer, liste.MitSummen, items.template AddNew<Item>(liste.EintragsKey));
  return !HasToAbort();  // what was cancelled is no complete list, whoever reads it
}

bool Y_BelegDruckDatenErsteller::VorgaengerDataToExchangeItem(const IBeleg& beleg, bool mitSummen, Item& item) {
  AddBelegNummer(item, beleg);
  item.AddItem(L"belegdatum", beleg.GetBelegDatum());
  // Without totals the entry is complete at this point. With them, only the lines chosen by
  // NurLieferarten are printed, not all as for the document itself.
  return !mitSummen || (AddSummen(beleg, Y_SumTabDruckDatenErsteller::NurLieferarten, item) &&
                        ZahlungsDataToExchangeItem(beleg, item.AddNew<Item>(L"belegzahlung")));
}

// ---- The kinds. Only what bills must have its predecessors complete.

bool Y_BelegDruckDatenErsteller::PrintRechnung(auto* beleg, int bloecke, auto auftraege, auto lieferscheine) {
  // The flag is tested last, so both lists are filled even if the first has gaps, and only then
  // does the invoice fail.
  bool vollstaendig = true;
  return Print(beleg, bloecke) && AddVorgaenger(beleg, auftraege, s_auftraege, vollstaendig) &&
         AddVorgaenger(beleg, lieferscheine, s_lieferscheine, vollstaendig) && vollstaendig;
}

bool Y_BelegDruckDatenErsteller::VisitAngebot(Y_Angebot* beleg) { return Print(beleg, s_verkauf | Gewicht); }
bool Y_BelegDruckDatenErsteller::VisitHauptAuftrag(Y_HauptAuftrag* beleg) { return Print(beleg, s_verkauf | Gewicht); }
bool Y_BelegDruckDatenErsteller::VisitVertrag(Y_Vertrag* beleg) { return Print(beleg, s_verkauf | Gewicht); }
bool Y_BelegDruckDatenErsteller::VisitBetriebsAuftrag(Y_BetriebsAuftrag* beleg) {
  return Print(beleg, Positionen | Gewicht);
}
bool Y_BelegDruckDatenErsteller::VisitBuergschaftsRechnung(Y_BuergschaftsRechnung* beleg) {
  return Print(beleg, s_verkauf);
}

bool Y_BelegDruckDatenErsteller::VisitAuftrag(Y_Auftrag* beleg) {
  // Taken by AddVorgaenger but not looked at afterwards: gaps in the list of quotes do not stop an
  // order. A failed search or a cancel still does.
  bool egal = true;
  return Print(beleg, s_verkauf | Gewicht) &&
         AddVorgaenger(beleg, Manager::ErmittleInAuftragUebernommeneAngebote, s_angebote, egal);
}

bool Y_BelegDruckDatenErsteller::VisitLieferschein(Y_Lieferschein* beleg) {
  bool egal = true;
  // OhnePreise is no block of its own. It only changes how the positions are written.
  return Print(beleg, Positionen | OhnePreise | Gewicht) &&
         AddVorgaenger(beleg, Manager::ErmittleInLieferscheinUebernommeneAuftraege, s_auftraege, egal);
}

bool Y_BelegDruckDatenErsteller::VisitGutschrift(Y_Gutschrift* beleg) {
  bool egal = true;
  return Print(beleg, Positionen | Summen) &&
         AddVorgaenger(beleg, Manager::ErmittleInGutschriftUebernommeneRechnungen, s_rechnungen, egal);
}

bool Y_BelegDruckDatenErsteller::VisitRechnung(Y_Rechnung* beleg) {
  return PrintRechnung(beleg, s_verkauf | Gewicht, Manager::ErmittleInRechnungUebernommeneAuftraege,
                       Manager::ErmittleInRechnungUebernommeneLieferscheine);
}

bool Y_BelegDruckDatenErsteller::VisitTeilRechnung(Y_TeilRechnung* beleg) {
  return PrintRechnung(beleg, s_verkauf, Manager::ErmittleInTeilRechnungUebernommeneAuftraege,
                       Manager::ErmittleInTeilRechnungUebernommeneLieferscheine);
}

bool Y_BelegDruckDatenErsteller::VisitSchlussRechnung(Y_SchlussRechnung* beleg) {
  return PrintRechnung(beleg, s_verkauf | Gewicht, Manager::ErmittleInSchlussRechnungUebernommeneAuftraege,
                       Manager::ErmittleInSchlussRechnungUebernommeneLieferscheine);
}

bool Y_BelegDruckDatenErsteller::VisitAbschlagsZahlung(Y_AbschlagsZahlung* beleg) {
  if (NeedsToDisableSicherheitsEinbehalt(beleg)) {
    auto kopie = Manager::CreateBelegWithoutSicherheitsEinbehalt(beleg->GetVorgang(), beleg);
    // Visiting the copy leads back into this method. If it still needed the line removed, it would
    // be copied again without end, so it is dropped and PrintKopie reports the failure.
    if (kopie && NeedsToDisableSicherheitsEinbehalt(kopie->GetAbschlagsZahlung()))
      kopie.reset();  // it still has the line
    return PrintKopie(std::move(kopie));
  }
  if (!Print(beleg, Abschlaege | Summen | Zahlung)) return false;
  // Only in position mode does a down payment list its orders, and then that list must be
  // complete.
  if (!beleg->IsPosModeSet()) return true;
  bool vollstaendig = true;
  return AddVorgaenger(beleg, Manager::ErmittleInAbschlagsZahlungUebernommeneAuftraege, s_auftraege, vollstaendig) &&
         vollstaendig;
}

bool Y_BelegDruckDatenErsteller::NeedsToDisableSicherheitsEinbehalt(const Y_AbschlagsZahlung* beleg) {
  return beleg && Y_SumTabDruckDatenErsteller::IsSicherheitsEinbehaltNichtDruckbar(beleg->GetSummenDaten());
}

// ---- The blocks

bool Y_BelegDruckDatenErsteller::Print(IBeleg* beleg, int bloecke) {
  Item& item = *GetZiel();
  // Nothing is written to the target before the document has been found intact, and the head data
  // comes ahead of any block.
  if (!beleg || !YIsIntakt(*beleg, GetError()) || !BaseBelegDataToExchangeItem(*beleg, item)) return false;
  if (bloecke & Summen) YTellAlteSummen(*beleg);
  if (bloecke & Positionen && !AddPositionen(*beleg, bloecke & OhnePreise, item)) return false;
  if (bloecke & Abschlaege && !AddAbschlaege(*beleg, item)) return false;
  if (bloecke & Summen && !AddSummen(*beleg, Y_SumTabDruckDatenErsteller::AlleZeilen, item)) return false;
  if (bloecke & Zahlung && !ZahlungsDataToExchangeItem(*beleg, item.AddNew<Item>(L"belegzahlung"))) return false;
  // Stands after the payment block, which may have noted an untranslated text. If a block fails,
  // the method has returned before this.
  ReportUnuebersetztes();
  // The weight comes last, so if it cannot be determined the other blocks are already in the
  // target.
  return !(bloecke & Gewicht) || AddGewicht(*beleg, item);
}

bool Y_BelegDruckDatenErsteller::AddPositionen(const IBeleg& beleg, bool ohnePreise, Item& item) {
  Y_PosTabDruckDatenErsteller druck(item.AddNew<Item>(L"belegpositionen"), GetWorkerThread());
  druck.SetOhnePreise(ohnePreise);
  return druck.DoWork(beleg.GetPositionsDaten(), m_ansicht, m_textFormat) || YFail(GetError(), druck.GetError());
}

// Expects a down payment, because it asks GetAbschlagsZahlung() for its settings.
// VisitAbschlagsZahlung requests this block.
bool Y_BelegDruckDatenErsteller::AddAbschlaege(const IBeleg& beleg, Item& item) {
  Y_AbzTab* const table = Y_AbzTab::Of(beleg);
  if (!table) return YFail(GetError(), L"LUMO_ERR_REF_POSDATEN_NULL_KEY");
  if (beleg.GetAbschlagsZahlung()->ShowsPositionen() && !YHatIntakteBezuege(beleg, GetError()))
    return false;  // it prints their quantities
  // Uses the same key as AddPositionen, so the deductions table takes the place of the positions
  // and a document should ask for one of the two blocks.
  Y_AbzTabDruckDatenErsteller druck(item.AddNew<Item>(L"belegpositionen"), GetWorkerThread());
  return druck.DoWork(table, m_ansicht, m_textFormat) || YFail(GetError(), druck.GetError());
}

bool Y_BelegDruckDatenErsteller::AddSummen(const IBeleg& beleg, int flags, Item& item) {
  Y_SumTabDruckDatenErsteller druck(flags, item.AddNew<Item>(L"summen"), GetWorkerThread());
  return druck.DoWork(beleg.GetSummenDaten(), m_ansicht, m_textFormat) || YFail(GetError(), druck.GetError());
}

bool Y_BelegDruckDatenErsteller::AddGewicht(const IBeleg& beleg, Item& item) {
  Y_PosTabGewichtErmittler gewicht(Y_PosTabGewichtErmittler::MitStueckzahl, GetWorkerThread());
  const bool ermittelt = gewicht.DoWork(beleg.GetPositionsDaten()) || YFail(GetError(), gewicht.GetError());
  // The weight is added before ermittelt is tested, so the item gets whatever total was reached
  // even if the calculation failed.
  return YAddObject(item, L"beleg_gewicht", gewicht.GetGesamtGewicht()) && ermittelt;
}

bool Y_BelegDruckDatenErsteller::ZahlungsDataToExchangeItem(const IBeleg& beleg, Item& item) {
  const Y_Zahlung* const zahlung = beleg.GetZahlungsDaten();
  const Y_Stammsatz* const satz = FindZahlungsBedingung(zahlung);
  item.AddItem(L"key", YGetKurzBez(satz));
  Y_LStringW referenz;
  // A reference text that cannot be determined does not stop the rest: ok keeps the failure until
  // the end, and the payment text is still written.
  bool ok = zahlung->ErmittleZahlungsReferenzText(referenz, beleg.GetFormatContext(m_ansicht), GetError());
  item.AddItem(L"reftext", referenz);
  IRTFStream text, anderer;
  const auto lies = [&](Y_LumoAnsicht ansicht, IRTFStream& ziel, Y_Error& error) {
    return zahlung->GetZahlungsDruckTextMitGefuelltenMarken(beleg.GetBelegArt(), ansicht, ziel, error);
  };
  if (!lies(m_ansicht, text, GetError())) return false;
  // The other view is read only for the hint about a missing translation, so its errors go to
  // NoError() and do not fail the print.
  if (text.IsEmpty() && lies(m_ansicht.Andere(), anderer, NoError())) NoteUnuebersetztes(anderer);
  ok &= AddLangText(item.AddNew<Item>(L"text"), text);

  const Y_SkontoZahlungsBedingung* const skonto = zahlung->GetSkontoZahlungsBedingung();
  // A payment term without a cash discount is a normal case, and the result so far is returned.
  if (!skonto) return ok;
  Y_SkontoZahlungsExchangeContainerInfo mitBetraegen(true);
  // The data must be initialised for the view before GetSkontoZahlung() is read, which the order
  // of the && guarantees. The earlier ok comes last so that a failed reference text does not
  // suppress this part.
  return skonto->InitSkontoZahlungsData(m_ansicht) &&
         YAddObject(item, L"zahlung", skonto->GetSkontoZahlung(), &mitBetraegen) && ok;
}
