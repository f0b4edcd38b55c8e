/*
 * Reads the position lines of an exchange item into a position table as imported entries, with the
 * entries below them where the format asks for that. ReadPositionen checks version and piece
 * counts, then runs its loop inside YImportiereInPosTab, which holds numbering and document
 * updates back meanwhile. Lines of every level pass through ImportiereEntry, where the derived
 * class completes the item before the entry takes its data from it. Refusals gather in m_error
 * while the loop goes on, and the ids of positions read whole end up in m_gelesen.
 */
#include "lumo/transfer/YPosTabEinleserBasis.h"

#include "lumo/import/YImportedFolgeZubehoerEntry.h"
#include "lumo/import/YImportedPosExtensionEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/import/YImportedSubPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "platform/appfw/YFormel.h"
#include "platform/appfw/YRequired.h"
#include "platform/screen/YResource.h"

namespace {
// Switches counting off in the number agents of a table for as long as it lives, and gives each
// agent its former mode back in the destructor, so also after an early return or an exception. It
// keeps plain pointers, so the table must outlive it.
class OhneNummerierung {
 public:
  explicit OhneNummerierung(Y_PosTab& posTab) {
    for (IPosNummerAgent* agent : {posTab.GetPosNbrManager(), posTab.GetPosNbrInternManager(), posTab.GetLvNbrManager(),
                                   posTab.GetTxtNbrManager(), posTab.GetZwSumNbrManager(), posTab.GetZubNbrManager()}) {
      m_agenten.emplace_back(agent, agent->GetInkrMode());
      agent->SetInkrMode(InkrAus);
    }
  }
  // A copy would restore the modes a second time, perhaps after others had changed them.
  OhneNummerierung(const OhneNummerierung&) = delete;
  ~OhneNummerierung() {
    for (const auto& [agent, mode] : m_agenten) agent->SetInkrMode(mode);
  }

 private:
  std::vector<std::pair<IPosNummerAgent*, At_PosNrInkrMode>> m_agenten;  // and how each counted before
};

// Sums would run over with more, and a position with fewer than no pieces would be read as one with none. An empty
// element would be read as one piece, or as a quantity that costs nothing.
bool HasMoeglicheZahlen(const IPosTabEntry& entry, const Y_ExchangeItemClass& item, Y_Error& error) {
  constexpr double meisteStuecke = 1e9, groessterBetrag = 1e13;
  int stueck = 0;
  double gelesen = 0;
  // A text may come without a piece count and then stays at 0. For the others, gelesen only proves
  // that the element can be read; the amount below is worked out from entry.GetMenge().
  if (entry.IsTextEntry()) YReadValue(item, L"stk", stueck);
  else if (!YReadRequired(item, L"stk", stueck, &error) || !YReadRequired(item, L"menge", gelesen, &error))
    return false;
  // Pieces in the whole document: the own ones times those of each owner above, with every factor
  // at least 1 so that a zero does not hide a huge one. An accessory of 10 pieces below a position
  // of 200 gives 2,000; with quantity 2.5 and price 40 the amount tested is 200,000.
  double imBeleg = std::max(std::abs(double(stueck)), 1.0);
  for (const IPosTabEntry* oben = entry.GetOwner(); oben; oben = oben->GetOwner())
    imBeleg *= std::max(std::abs(oben->GetStueck()), 1);
  const double menge = std::max(std::abs(entry.GetMenge().GetValue()), 1.0);
  const double preis = entry.GetArtikelPreis().GetArtikelPreis(Y_LumoAnsicht::Mandant()).GetValue().ToDouble();
  // Only a position is refused for a negative piece count. Below it, -3 passes and counts as 3
  // towards the limits.
  const bool moeglich = (stueck >= 0 || !entry.IsPosition()) && imBeleg <= meisteStuecke &&
                        imBeleg * menge * std::max(std::abs(preis), 1.0) <= groessterBetrag;
  // A formula may well come to nothing, as for what only wide windows need.
  const bool istGenannt = entry.IsPosition() || entry.GetArtikelMenge().GetMengenBasis().IsHandEingabe();
  // Just a hint: the result stays true, and ImportiereEntry passes the text on while it keeps the
  // line.
  if (moeglich && istGenannt && stueck > 0 && preis != 0 && entry.GetMenge().GetValue() == 0)
    error.AddTailErrKey(L"ERF_HINT_IMPORT_OHNE_MENGE");
  return moeglich || YFail(error, L"ERF_ERR_IMPORT_ZAHLEN");
}
}  // namespace

// When arbeit returns false the update is skipped, but what it has added so far stays in the
// table. The update runs while both scopes still hold; they end afterwards, numbering first.
bool YImportiereInPosTab(Y_PosTab& posTab, const std::function<bool()>& arbeit) {
  const Y_PosTabModeScope ohneUpdate(posTab, Y_PosTab::OhneBelegUpdate);
  const OhneNummerierung ohneNummern(posTab);
  if (!arbeit()) return false;
  posTab.AktualisiereAlles();  // reports what fails; the lines are there all the same
  return true;
}

using Self = Y_PosTabEinleserBasis;

Self::Y_PosTabEinleserBasis(Class* quelle, int mode, IWorkerThread* thread)
    : Y_TransferDatenEinleserBasis(quelle, mode, thread) {
  m_fortschrittsText = YTextOf(L"LUMO_IMPORT_POS");
}

// One failed line makes the result false and so also skips the final update of the table.
// m_gelesen is set even then, and after an abort, with the positions read until that point; a
// wrong version or a missing list leaves the former set as it was.
bool Self::ReadPositionen(Y_PosTab* posTab, const Format& format) {
  if (!posTab || !CheckVersion(format.VersionsKey, format.Version)) return false;
  const Y_ExchangeItemSequence* const liste = RequireZeilen(*m_quelle, L"posliste");
  if (!liste) return false;
  std::vector<Y_ID> gelesen;
  const bool ok = HasMoeglicheStueckzahlen(*liste) && YImportiereInPosTab(*posTab, [&] {
                    const Y_PosTabModeScope hooks(*posTab, format.MitHooks ? 0u : Y_PosTab::OhneHooks);
                    bool alle = true;
                    for (int nr = 0; const auto& element : *liste) {
                      if (HasToAbort()) return false;
                      ++nr;
                      Class* const item = YItemClass(element.get());
                      Y_LStringW kurzBez;
                      YReadValue(*item, L"nr", kurzBez);
                      ReportProgress({MakeString(nr), kurzBez}, liste->GetCount());
                      // On success the new position is the last one of the table, so pLast() gives
                      // its id. A position with a failed line below it stands in the table too,
                      // but its id is not noted.
                      if (ImportierePosition(*posTab, kurzBez, *item, format))
                        gelesen.push_back(posTab->pLast()->GetKid());
                      else alle = false;
                    }
                    return alle;
                  });
  m_gelesen = Y_Kid_Set(gelesen);
  return ok;
}

// Each piece gets a status, so a few lines could ask for all the memory there is.
bool Self::HasMoeglicheStueckzahlen(const Y_ExchangeItemSequence& positionen) {
  const Y_ErrorHandlerCookie still(NoError());  // what is no number is reported with its line
  // Two lines of 2,000,000,000 pieces would already overflow an int. Absolute values are added so
  // that 600,000 and -600,000 make 1,200,000 and are refused, instead of cancelling out; exactly
  // 1,000,000 still passes.
  std::int64_t summe = 0;
  for (const auto& element : positionen)
    if (int stueck = 0; YReadValue(*YItemClass(element.get()), L"stk", stueck)) summe += std::abs(std::int64_t(stueck));
  if (summe > s_meisteStuecke) m_error.AddTailErrKey(L"ERF_ERR_IMPORT_STUECKZAHL", {MakeString(summe)});
  return summe <= s_meisteStuecke;
}

// The entry is filled before it goes into the table, so a refused line leaves nothing there. The
// reference position outlives the move of neu, and the entries below are then added to the object
// in the table.
bool Self::ImportierePosition(Y_PosTab& posTab, const Y_LStringW& kurzBez, Class& item, const Format& format) {
  auto neu = Y_PosTabEntryFactory::CreateImportedPositionEntry(&posTab);
  IPositionEntry& position = *neu;
  position.SetKurzBez(kurzBez);
  if (!ImportiereEntry(position, item)) return false;
  posTab.AddTail(std::move(neu));  // reports what fails; the line is there all the same
  return !format.MitUnterEntries || ImportUnterEntries(position, item);
}

// The order matters: formulas are rewritten first, the format then completes the item, the entry
// reads the result, and HasMoeglicheZahlen comes last because it asks the entry for its quantity
// and price. Reasons alongside a true result are hints for the active handler; with false they go
// to m_error under the identification of the line.
bool Self::ImportiereEntry(IPosTabEntry& entry, Class& item) {
  Y_ErrorLog log;
  Y_Error gruende, meldung;
  const bool ok = YReadItem(&item, gruende, [&] {
    ImportiereMassFormel(&item);
    if (const Y_ExchangeItemSequence* masse = item.GetItemSequence(L"masse"))
      for (const auto& mass : *masse) ImportiereMassFormel(YItemClass(mass.get()));
    return ErgaenzeImportDaten(item, log) && entry.SetPosTabEntryData(item, log) &&
           HasMoeglicheZahlen(entry, item, gruende);
  });
  log.ToError(gruende);
  if (ok && gruende.IsEmpty()) return true;
  if (!ok && entry.GetArtikelNr().IsEmpty()) {  // refused before it was read: the message still names the line
    YReadValue(item, L"nr", entry.GetDaten().m_artikelNr);
    if (Y_LStringW nummer; YReadValue(item, L"pos", nummer)) entry.SetPosNbr(nummer);
  }
  meldung.AddTailError(Y_LumoHelper::GetPosTabEntryIdentification(&entry));
  meldung.AddTailDetailError(gruende);
  if (ok) YGetActiveErrorHandler().HandleHints(meldung);  // what the line went on without
  else m_error.AddTailError(meldung);
  return ok;
}

// Points and commas only stand in the numbers of a formula, whatever its sender has between their digits.
void Self::ImportiereMassFormel(Class* item) {
  // An item that is null or has no formula is left alone. Commas become points first, so that the
  // conversion meets one decimal sign: "1,5*2" is handed on as "1.5*2".
  Y_LStringW formel;
  if (!item || !YReadValue(*item, L"mass_formel", formel)) return;
  formel.Replace(L",", L".");
  item->SetItem(L"mass_formel", Y_Formel::GetTFormelString(formel, GetDecimalSeparatorIntern()));
}

// The &= calls importiere for each line even after a failure, so that the later ones are read and
// reported too. A missing list counts as a failure.
bool Self::ImportListe(Class& item, const Y_LStringW& name, const std::function<bool(Class&)>& importiere) {
  const Y_ExchangeItemSequence* const liste = RequireZeilen(item, name);
  if (!liste) return false;
  bool ok = true;
  for (const auto& zeile : *liste) ok &= importiere(*YItemClass(zeile.get()));
  return ok;
}

bool Self::ImportUnterEntries(IPositionEntry& position, Class& item) {
  std::map<std::pair<Y_LStringW, int>, Y_ID> anbauten;  // as their surcharges name them: older files have no places
  const bool ok = ImportListe(item, L"posextliste", [&](Class& zeile) {
    const bool istAnbau = zeile.Equals(L"y_anbauentry");
    std::pair<Y_LStringW, int> anbau;
    // An attachment with nr A7 at place 2 and a surcharge with anbauref A7 and anbaustelle 2 form
    // the same key, so try_emplace gives both one id, whichever comes first. Without anbaustelle
    // the place is 0, and a line without a name gets no anbauid.
    YReadValue(zeile, L"anbaustelle", anbau.second);
    if (YReadValue(zeile, istAnbau ? Y_LStringW(L"nr") : L"anbauref", anbau.first))
      zeile.SetItem(L"anbauid", anbauten.try_emplace(anbau, Y_KidFactory::GetNewKid()).first->second);
    return ImportierePosExtension(position, zeile);
  });
  // ok stands last so that the accessories are read even when an extension has failed.
  return ImportListe(item, L"zubliste", [&](Class& zeile) { return ImportiereZubehoer(position, zeile); }) && ok;
}

bool Self::ImportierePosExtension(IPositionEntry& position, Class& item) {
  auto extension = Y_PosTabEntryFactory::CreateImportedPosExtensionEntry(&position);
  return ImportiereEntry(*extension, item) && position.AppendPosExtension(std::move(extension));
}

bool Self::ImportiereZubehoer(IPositionEntry& position, Class& item) {
  auto neu = Y_PosTabEntryFactory::CreateImportedSubPositionEntry(&position);
  IZubehoerEntry& zubehoer = *neu;
  // The parts come last, once the accessory has its place in the position; if it is refused, they
  // are not read at all.
  return ImportiereEntry(zubehoer, item) && position.AppendZubehoer(std::move(neu)) &&
         ImportListe(item, L"folgezubliste", [&](Class& zeile) { return ImportiereFolgeZubehoer(zubehoer, zeile); });
}

bool Self::ImportiereFolgeZubehoer(IZubehoerEntry& zubehoer, Class& item) {
  auto teil = Y_PosTabEntryFactory::CreateImportedFolgeZubehoerEntry(&zubehoer);
  return ImportiereEntry(*teil, item) && zubehoer.AppendFolgeZubehoer(std::move(teil));
}

// ---- For the formats

bool Self::IsOneOf(const Class& item, std::initializer_list<Y_LStringW> klassen) {
  return std::ranges::any_of(klassen, [&](const Y_LStringW& klasse) { return item.Equals(klasse); });
}

// What the line already says stays, as each element is added only where it is missing.
void Self::CompleteHandPreis(Class& item) {
  item.AddItemIfNew(L"preisbasis_art", L"Y_HandeingabePreisBasis");
  item.AddItemIfNew(L"vk_formel", L"VK");
  for (const Y_LStringW& key : Y_String_Array{L"verschnittsatz", L"varkst_satz", L"fixkst_satz", L"gewinn_satz"})
    item.AddItemIfNew(key, 0.0);
  item.AddItemIfNew(L"rab_int_betrag", Y_Currency());
}

// ImportListe fails on a missing list, so a line without extensions or accessories gets empty
// ones. The folgezubliste of an accessory is not covered here.
void Self::CompleteListen(Class& position) {
  position.AddItemIfNew(std::make_unique<Y_ExchangeItemSequence>(L"posextliste"));
  position.AddItemIfNew(std::make_unique<Y_ExchangeItemSequence>(L"zubliste"));
}
