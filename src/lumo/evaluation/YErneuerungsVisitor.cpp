/*
 * Renews entries by asking the module in charge and letting the entry take over the answer. Nearly
 * every visit ends in Renew, which selects and prepares the entry, builds the parameters that suit
 * its type and passes them to ProcessEntry; from there AskModule makes the call. The accessories
 * below an entry are visited afterwards, whether or not the entry itself was chosen or succeeded.
 * The deriving classes steer the run through the virtual methods, and the mode bits decide how
 * prices of a partner are treated.
 */
#include "lumo/evaluation/YErneuerungsVisitor.h"

#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/prices/YVereinbarung.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"

template <class Entry>
bool Y_ErneuerungsVisitor::Renew(Entry* entry) {
  if (!entry) return false;
  constexpr bool position = std::derived_from<Entry, IPositionEntry>;
  bool ok = true;
  // The assignment inside the condition is intended. An entry that is not chosen leaves ok true
  // and counts as success, while a failed preparation sets it to false and skips the renewal.
  if (IsGewaehlt(*entry) && (ok = Prepare(*entry))) {
    const Y_LStringW& service = position ? s_artikelService : s_zubehoerService;
    // The branch has to be chosen at compile time, because FillServiceCallParams has overloads
    // only for certain technique types, and GetArtikelId is needed only in the last branch.
    if constexpr (std::derived_from<Entry, Y_TechnikTeil>) {
      Y_ExchangeItemClass params(L"service_data");
      ok = FillServiceCallParams(params, entry) && ProcessEntry(*entry, service, params);
    } else if constexpr (Y_OneOf<Entry, Y_FreeArtikelEntry, Y_FreeZubehoerEntry>) {
      TakeGesendeteKosten(*entry);
    } else {
      ok = ProcessArtikelEntry(entry, entry->GetArtikelId(), service);
    }
  }
  // The accessories come first in the expression, so a failure of the entry above does not hold
  // them back.
  return VisitZubehoere(entry, *this) && ok;
}

// What is in no master data costs what the file of an exchange says, and is sold at the price that stands there. Who
// orders it pays the own price, where it is one of a price table.
void Y_ErneuerungsVisitor::TakeGesendeteKosten(IPosTabEntry& freier) const {
  const IAuswerteBasis* const auswertung = freier.GetArtikelPreis().GetAuswerteBasis();
  // The entry is left alone unless all three hold: the mode asks for it, there is an evaluation,
  // and the own share of the purchase price is still zero. A cost that is already there is thus
  // not overwritten.
  if (!IsModeSet(VonPartner) || !auswertung || !freier.GetEigenAnteilEinzelPreisEk(Y_LumoAnsicht::Mandant()).IsZero())
    return;
  Y_ArtikelPreis& preis = freier.GetDaten().m_artikelPreis;
  // FolgeBelegAnfrage() includes StandardDaten, so an evaluation by price table counts as the own
  // price there. FolgeBelegAustausch() does not include it, so eigener is false in that case.
  const bool eigener = IsModeSet(StandardDaten) && auswertung->IsPreisAusPreisTabellenAuswertung();
  // The agreement is fetched before the basis changes, so that it can be set again afterwards.
  const auto gesendeter = preis.GetVereinbarung(true);
  preis.ChangeAuswerteBasisTo(auswertung->CreateCopy(nullptr), true);
  // In order mode, or with an own price from a table, the agreement that was sent is not put back.
  if (!freier.UseBestellMode() && !eigener) preis.SetVereinbarung(gesendeter);
  freier.SetDirty(IPosTabEntry::CausePreis);
}

// The visits look alike, but each instantiates Renew for its own type, and that type selects the
// service and the way the parameters are built.
bool Y_ErneuerungsVisitor::VisitArtikelEntry(Y_ArtikelEntry* entry) { return Renew(entry); }
bool Y_ErneuerungsVisitor::VisitTechnikArtikelEntry(Y_TechnikArtikelEntry* entry) { return Renew(entry); }
bool Y_ErneuerungsVisitor::VisitFreeArtikelEntry(Y_FreeArtikelEntry* entry) { return Renew(entry); }
bool Y_ErneuerungsVisitor::VisitSumPosTabEntry(Y_SumPosTabEntry* entry) { return Renew(entry); }
bool Y_ErneuerungsVisitor::VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) { return Renew(entry); }
bool Y_ErneuerungsVisitor::VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) { return Renew(entry); }
bool Y_ErneuerungsVisitor::VisitFreeZubehoerEntry(Y_FreeZubehoerEntry* entry) { return Renew(entry); }
bool Y_ErneuerungsVisitor::VisitStueckListEntry(Y_StueckListEntry* entry) { return Renew(entry); }
bool Y_ErneuerungsVisitor::VisitTechnikStueckListEntry(Y_TechnikStueckListEntry* entry) { return Renew(entry); }

// One that is summed costs what its sum does, which is renewed by itself, or not at all.
bool Y_ErneuerungsVisitor::VisitZubehoerEntry(Y_ZubehoerEntry* entry) {
  // A null entry makes Renew return false, so the entry can be used below without a further check.
  // After a failed renewal nothing is taken from the sum.
  if (!Renew(entry)) return false;
  Y_SumZubehoerManager manager(entry->GetPosTab());
  return manager.RenewFromSumZubehoer(*entry) || YReportError(manager.GetError());
}

// Where a technique module has configured the lines that it sums, only they know how. What was typed for the sum is
// in their prices already, and stays there.
bool Y_ErneuerungsVisitor::VisitSumFolgeZubehoerEntry(Y_SumFolgeZubehoerEntry* entry) {
  // A null entry and a line of another type both give a null pointer here. Both go to Renew, which
  // answers false for the null entry and renews the other like an article.
  auto* const zeile = dynamic_cast<Y_TechnikStueckListEntry*>(entry ? entry->FindZeile() : nullptr);
  if (!zeile) return Renew(entry);
  // The line is renewed in place of the entry, so it is the line that IsGewaehlt and Prepare
  // judge. Only after success is its data copied to the entry, which is then marked as changed in
  // price.
  if (!Renew(zeile)) return false;
  YCopySummenStammdaten(*entry, *zeile);
  entry->SetDirty(IPosTabEntry::CausePreis);
  return true;
}

bool Y_ErneuerungsVisitor::ProcessArtikelEntry(IPosTabEntry* entry, const Y_ID& artikel, const Y_LStringW& service) {
  Y_ExchangeItemClass params(L"service_data");
  FillArtikelParams(params, artikel);
  return entry && ProcessEntry(*entry, service, params);
}

bool Y_ErneuerungsVisitor::ProcessEntry(IPosTabEntry& entry, const Y_LStringW& service,
                                        const Y_ExchangeItemClass& params) {
  // This is decided before the call, so the module is spared the work. The preparation in Renew
  // has already taken place by then.
  if (GetsOnlyLangText(entry)) return entry.AktualisiereLangText();
  const auto antwort = AskModule(entry, service, params);
  if (!antwort) return false;
  const Y_AtArtikelPreisBasis basis = GetPreisBasisFuer(entry);
  // The module of a construction was asked for that basis.
  if (!basis.IsEmpty() && !entry.IsKonstruktionsEntry()) antwort->SetItem(L"preisbasis", basis.Get());
  Y_ErrorLog log;
  // Taking the answer is wrapped in a function, because with VonPartner it must run inside
  // YReplacePartnerPreis, which gets the price of the entry along with it. Otherwise it is simply
  // called.
  const auto uebernimm = [&] {
    return TakeAntwort(entry, antwort.get(), log, [&] { return entry.UpdateAuswertungsDaten(antwort.get(), log); });
  };
  const bool ok =
      IsModeSet(VonPartner) ? YReplacePartnerPreis(entry.GetDaten().m_artikelPreis, uebernimm) : uebernimm();
  // The log is reported after success as well, since messages can come up without the update
  // failing.
  ReportLog(&entry, log);
  return ok;
}

std::unique_ptr<Y_ExchangeItemClass> Y_ErneuerungsVisitor::AskModule(const IPosTabEntry& entry,
                                                                     const Y_LStringW& service,
                                                                     const Y_ExchangeItemClass& params) const {
  Y_ExchangeContainerInfo info;
  info.SetWorkerThread(GetWorkerThread());
  Y_LumoServiceCallProcessor gateway(GetWorkSpace());
  const bool beantwortet = entry.IsKonstruktionsEntry() ? gateway.ProcessInputsvcServiceCall(service, params, &info)
                                                        : gateway.ProcessStocksvcServiceCall(service, params, &info);
  // The answer passes into the ownership of the caller, as the gateway ends with this method.
  if (beantwortet) return gateway.ExtractAnswer();
  // The error is reported here together with its entry, so callers only need to return false on
  // null.
  ReportError(&entry, gateway.GetError());
  return nullptr;
}
