#include "lumo/takeover/YPositionsAktualisierer.h"

#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/checkers/YPosTabEntryBaseSettingsChecker.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/production/YPositionsBAnweisungsAktualisierer.h"
#include "lumo/production/YPositionsBAnweisungsErmittler.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/takeover/YGleicheTeile.h"
#include "lumo/takeover/YPartnerPreise.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YContains.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YStepLog.h"
#include "platform/trade/YAtPositionsKomponente.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YRabattschema.h"

namespace {

template <class Entry, class Liste>
std::vector<const Entry*> Select(const Liste* liste, bool (Entry::*test)() const = nullptr) {
  std::vector<const Entry*> entries;
  for (const Entry* entry : *liste)
    if (!test || (entry->*test)()) entries.push_back(entry);
  return entries;
}

// A target whose article number the source lacks is removed; each other one is updated from one source at most, and a
// source that finds none is appended. Targets that found no source are left: it has fewer of their number. False: one
// of them could not.
template <class Entry>
bool Abgleichen(const std::vector<const Entry*>& sources, std::vector<const Entry*>& targets, auto remove, auto update,
                auto append) {
  std::erase_if(targets, [&](const Entry* target) {
    if (YContains(sources, target->GetArtikelNr(), &Entry::GetArtikelNr)) return false;
    remove(*target);
    return true;
  });
  const std::vector<const Entry*> gleiche = YFindGleiche(sources, targets);
  for (std::size_t i = 0; i < sources.size(); ++i)
    if (gleiche[i] ? !update(Y_ID(gleiche[i]->GetKid()), *sources[i]) : !append(*sources[i])) return false;
  return true;
}

// An order to one supplier never had the parts of the others: they stay with what is sold, and do not count.
template <class Entry>
bool IsFremd(const Entry& target, const std::vector<const Entry*>& sources, const IPositionEntry& source) {
  const X_Id lieferant = Y_LieferantenBeleg::GetEinzigenDatengeber(source.GetBeleg());
  return !lieferant.IsNull() && !target.UseBestellMode() && target.GetIdDatengeber() != lieferant &&
         !YContains(sources, target.GetArtikelNr(), &Entry::GetArtikelNr);
}

template <class Entry>
std::vector<const Entry*> OhneFremde(std::vector<const Entry*> targets, const std::vector<const Entry*>& sources,
                                     const IPositionEntry& source) {
  std::erase_if(targets, [&](const Entry* target) { return IsFremd(*target, sources, source); });
  return targets;
}

bool KeepFremde(IZubehoerEntry& neu, const IZubehoerEntry& bisher, const IZubehoerEntry& zubehoer,
                const IPositionEntry& source) {
  const auto sources = Select<IFolgeZubehoerEntry>(zubehoer.GetFolgeZubehoerListe());
  return std::ranges::all_of(Select<IFolgeZubehoerEntry>(bisher.GetFolgeZubehoerListe()), [&](const auto* teil) {
    return !IsFremd(*teil, sources, source) ||
           neu.AppendFolgeZubehoer(Y_BelegManager::CreateFolgeZubehoerKopie(&neu, teil));
  });
}

std::vector<const IPosExtensionEntry*> GetAnbauten(const IPositionEntry& position) {
  return Select<IPosExtensionEntry>(position.GetPosExtensionListe(), &IPosExtensionEntry::IsAnbauEntry);
}

std::vector<const IPosExtensionEntry*> GetAnbautenFuer(const IPositionEntry& source, const IPositionEntry& target) {
  return OhneFremde(GetAnbauten(target), GetAnbauten(source), source);
}

bool HaveGleicheAnbauten(const IPositionEntry& source, const IPositionEntry& target) {
  return std::ranges::is_permutation(GetAnbauten(source), GetAnbautenFuer(source, target), {},
                                     &IPosTabEntry::GetArtikelNr, &IPosTabEntry::GetArtikelNr);
}

// In the unit of the other article. What does not convert goes over as a bare number.
double InEinheitVon(const Y_Menge& ziel, const Y_Menge& quelle) {
  Y_Menge wert(ziel);
  wert.SetValue(quelle);
  return wert.GetValue();
}

// What was sold keeps its price, its parts too, by the costs that it has now; and its taxes: those of a purchase are
// the supplier's.
void KeepVerkaufsPreis(IPosTabEntry& entry, IPosTabEntry& bisher) {
  Y_PosTabEntryDaten& daten = entry.GetDaten();
  const IAuswerteBasis* const auswertung = daten.m_artikelPreis.GetAuswerteBasis();
  auto kosten = auswertung ? auswertung->CreateCopy(nullptr) : nullptr;
  daten.m_preisBasis = bisher.GetDaten().m_preisBasis;
  daten.m_artikelPreis = bisher.GetDaten().m_artikelPreis;
  using W = Y_PosTabEntryWerte;
  for (const auto kid : {&W::m_mwstKey, &W::m_mwst2Key}) daten.*kid = bisher.GetDaten().*kid;
  for (const auto faehig : {&W::m_kundenRabattFaehig, &W::m_skontoFaehig}) daten.*faehig = bisher.GetDaten().*faehig;
  daten.m_reserveText = bisher.GetDaten().m_reserveText;  // the keys that an offset entry had before
  daten.m_artikelPreis.ChangeAuswerteBasisTo(std::move(kosten), true);
  entry.SetDirty(IPosTabEntry::CausePreis);
  for (const auto& [teil, bisheriges] :
       YFindPaare(Y_AnyEntryVisitor::GetChildren(entry), Y_AnyEntryVisitor::GetChildren(bisher)))
    KeepVerkaufsPreis(*teil, *bisheriges);
}

// It is sold or offered with its own position, and taxed like it where it is offset; an option stays one. An order to a
// supplier knows no sales prices and no options, and shows what the customer gets for nothing.
bool FolgeEigenerPosition(IPosTabEntry& entry, const IPosTabEntry& source, IPosTabEntry* verkauft = nullptr) {
  const Y_PosTabEntryArt &neu = *entry.GetOwner()->GetPosArt(), &bisher = *source.GetOwner()->GetPosArt();
  const bool ausEinkauf = verkauft && source.UseBestellMode() && !entry.UseBestellMode();
  const bool ok =
      entry.SetPosArt(ausEinkauf ? verkauft->GetPosArt()->CreateCopy() : source.GetPosArt()->CreateUnter(neu, bisher));
  Y_EntrySteps::TakeMwstOfNeuemOwner(entry, source.GetOwner());
  Y_EntrySteps::ResolveMwst(entry);  // in no document there are no keys
  if (!Y_BestellungsPosTabEntrySettingsChecker().DoWorkForCopy(entry, source)) return false;
  if (ausEinkauf) KeepVerkaufsPreis(entry, *verkauft);
  return ok;
}

// Another customer has other discounts. What was agreed where they are the same goes over as it is.
bool TakeEigeneRabatte(IPosTabEntry& entry, const IPosTabEntry& source) {
  Y_Rabattschema eigene, andere;
  if (!entry.GetRabattSchema(eigene) || !source.GetRabattSchema(andere) || eigene == andere) return true;
  return entry.ApplyRabattSchema(eigene, false) &&
         std::ranges::all_of(Y_AnyEntryVisitor::GetChildren(entry),
                             [&](IPosTabEntry* teil) {  // nobody has matched it yet: it has no discount group
                               return teil->IsImported() || teil->ApplyRabattSchema(eigene, false);
                             });
}

// What a partner has asked for or ordered names what he reckons to pay. What was sold keeps its price.
bool IsVerkaufAnPartner(const IPositionEntry& source, const IBeleg* ziel) {
  return Y_PartnerPreise::FindAnfrage(source) && ziel && !ziel->IsTransferBeleg();
}

bool TakeEigenePreise(IZubehoerEntry& zubehoer, const IPositionEntry& source, const IBeleg* ziel,
                      IZubehoerEntry* bisher) {
  if (!Y_PartnerPreise().DoWorkForCopy(zubehoer, source)) return false;
  if (bisher && IsVerkaufAnPartner(source, ziel)) KeepVerkaufsPreis(zubehoer, *bisher);
  return true;
}

// For one piece, without a colour that is only offered
Y_Currency GetZuschlaege(IPositionEntry& position) {
  using B = Y_PreisBereich;
  const auto preis =
      Y_PositionsPreis::CreateOhneOptionen(position, Y_LumoAnsicht::Mandant(), Y_PositionsPreis::Default());
  if (!preis) return {};
  return preis->GetEpAnteil(B::VerrechneteZuschlaege).GetValue() +
         preis->GetEpAnteil(B::AuszuweisendeZuschlaege).GetValue();
}

// One that is given away here stays so.
bool TakePreise(const std::vector<IPosExtensionEntry*>& eigene, const std::vector<IPosExtensionEntry*>& andere) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  bool ok = true, changed = false;
  for (const auto& [zuschlag, anderer] : YFindPaare(eigene, andere)) {
    if (zuschlag->IsVkUnterdrueckt()) continue;
    const auto preis = anderer->CreatePreisBearbeiter(mandant, Y_PosTabEntryPreis::Default());
    const Y_PosTabEntryAccess aenderung(zuschlag);
    Y_ArtikelPreis& eigener = zuschlag->GetDaten().m_artikelPreis;
    ok &= preis && eigener.ChangeArtikelPreisTo(mandant, preis->GetKorrArtikelPreis(), changed);
  }
  return ok;
}

// What was agreed for a window was agreed for its colour and its shutter too.
bool TakeErgaenzungsPreise(IPositionEntry& target, IPositionEntry& source) {
  bool ok = TakePreise(YGetZuschlaege(*target.GetPosExtensionListe(), nullptr),
                       YGetZuschlaege(*source.GetPosExtensionListe(), nullptr));
  for (const auto& [eigener, anderer] : YFindPaare(GetAnbauten(target), GetAnbauten(source)))
    ok &= TakePreise({target.FindPosExtension(eigener->GetKid())}, {source.FindPosExtension(anderer->GetKid())}) &&
          TakePreise(YGetZuschlaege(*eigener), YGetZuschlaege(*anderer));
  return ok;
}

// One window, priced by a table here and calculated there: a surcharge of the one is in the price of the other itself.
Y_Currency GetZuschlaegeImPreis(IPositionEntry& source, IPositionEntry& target) {
  const auto *von = dynamic_cast<Y_KonstruktionsEntry*>(&source), *nach = dynamic_cast<Y_KonstruktionsEntry*>(&target);
  if (!von || !nach || !von->GetTechnikdaten() || !nach->GetTechnikdaten() ||
      !von->GetTechnikdaten()->IsEqualTo(*nach->GetTechnikdaten()) ||
      von->GetAuswertBasis().IsMatUndZeitenAuswertung() == nach->GetAuswertBasis().IsMatUndZeitenAuswertung())
    return {};
  return GetZuschlaege(source) - GetZuschlaege(target);
}

// What the supplier of a purchase order would be asked for: his own parts, without the sales prices, which he may not
// read. Null: it could not be made.
std::unique_ptr<IPositionEntry> CreateFuerLieferanten(const IPositionEntry& verkaufte, const IPositionEntry& bestellte,
                                                      Y_Error& error) {
  Y_PosTab* const ziel = bestellte.GetPosTab();
  auto kopie = verkaufte.IsSumZubehoerEntry() ? Y_BelegManager::CreatePositionsKopie(ziel, &verkaufte)
               : verkaufte.IsSumPosTabEntry() ? Y_BelegManager::ConvertSumPosTabEntryToArtikelEntry(ziel, &verkaufte)
                                              : verkaufte.CreateCopy(ziel);  // a sum would only know its sales price
  Y_BestellungsPosTabEntrySettingsChecker checker;
  checker.SetAusVerkauf(true);
  const X_Id lieferant = Y_LieferantenBeleg::GetEinzigenDatengeber(bestellte.GetBeleg());
  if (!kopie || !Y_PartnerPreise().DoWorkForCopy(*kopie, verkaufte)) return nullptr;
  if (checker.DoWork(kopie.get(), lieferant)) return kopie;
  error.AddTailError(checker.GetError());
  return nullptr;
}

// What was typed in a branch takes the place of the own text. Of what a partner has ordered only free articles have
// his.
void TakeGesendeteTexte(IPositionEntry& target, IPositionEntry& source) {
  if (!source.GetBeleg() || !source.GetBeleg()->GetInTransferBeleg()) return;
  const bool bestellt = Y_PartnerPreise::FindAnfrage(source);
  const auto take = [&](auto& entry, IPosTabEntry& gesendeter) {
    const Y_LStringW formular = Y_AtTextBasis::Formular().Get();
    gesendeter.AktualisiereLangText();  // what the form says has come as typed, too
    if (!gesendeter.GetTextBasis().IstHandeingabe() || (bestellt && entry.Supports(formular))) return;
    IRTFStream eigener, neuer;
    entry.GetLangText(eigener, Y_LumoAnsicht::Mandant());
    gesendeter.GetLangText(neuer, Y_LumoAnsicht::Mandant());
    if (eigener.GetText(L"\n") == neuer.GetText(L"\n")) return;  // the own form says so, too
    if (entry.GetTextBasis().IstHandeingabe()) {
      entry.GetDaten().m_langText = gesendeter.GetMultiLanguageLangText();
    } else {  // the customer abroad goes on reading that of the form
      entry.SetTextBasis(Y_AtTextBasis::Handeingabe().Get());
      entry.SetLangText(neuer, Y_LumoAnsicht::Mandant());
    }
  };
  take(target, source);
  for (const auto& [eigener, gesendeter] : YFindPaare(GetAnbauten(target), GetAnbauten(source)))
    take(*target.FindPosExtension(eigener->GetKid()), *source.FindPosExtension(gesendeter->GetKid()));
}
}  // namespace

bool Y_PositionsAktualisierer::DoWork(IPositionEntry* source, IPositionEntry* target,
                                      const Y_PosUpdateSettings& settings) {
  if (!source || !target) return false;
  const bool ausVerkauf = target->UseBestellMode() && !source->UseBestellMode();
  const auto gefragte = ausVerkauf ? CreateFuerLieferanten(*source, *target, GetError()) : nullptr;
  m_source = ausVerkauf ? gefragte.get() : source;
  m_target = target;
  m_komponenten = settings.GetKomponenten();
  const bool ok = YNamed(m_source && target->Visit(*this), GetError(), source);
  if (ok && m_komponenten.Contains(Y_AtPositionsKomponente::TechnikDaten().Get())) TakeGesendeteTexte(*target, *source);
  m_source = source;
  return ok;
}

bool Y_PositionsAktualisierer::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  using K = Y_AtPositionsKomponente;
  using Self = Y_PositionsAktualisierer;
  constexpr Kinds technik = TechnikArtikelEntry | KonstruktionsEntry, alle = AnyArtikel | KonstruktionsEntry;
  const struct {
    K komponente;
    Kinds kinds, ownKindOnly;  // of the target; the latter need a source of the same kind
    bool (Self::*update)();
  } updates[] = {
      {K::Vermassung(), AnyArtikel, 0, &Self::AktualisiereVermassung},
      {K::TechnikDaten(), technik, technik, &Self::AktualisiereTechnik},
      {K::Zubehoere(), alle, technik, &Self::AktualisiereZubehoere},
      {K::BAnweisungen(), KonstruktionsEntry, technik, &Self::AktualisiereBAnweisungen},
      {K::Notizen(), alle, technik, &Self::AktualisiereNotizen},
      {K::Preis(), alle, 0, &Self::AktualisierePositionsPreis},
  };
  if (!(kind & alle)) return true;
  if (&entry != m_target) return false;  // a host visits it without DoWork
  const bool sameKind = kind == KonstruktionsEntry ? dynamic_cast<Y_KonstruktionsEntry*>(m_source) != nullptr
                                                   : dynamic_cast<Y_TechnikArtikelEntry*>(m_source) != nullptr;
  bool ok = true;
  for (const auto& [komponente, kinds, ownKindOnly, update] : updates)
    if (kind & kinds && m_komponenten.Contains(komponente.Get()))
      ok &= (sameKind || !(kind & ownKindOnly)) && (this->*update)();
  if (ok && kind == KonstruktionsEntry && !GetHint().IsEmpty())
    GetHint().AddHeadErrKey(L"USER_HINT_POSITION_UPDATE_INCOMPLETE");
  return ok;
}

void Y_PositionsAktualisierer::AddHints(Y_Error& hints) {
  if (hints.IsEmpty()) return;
  hints.AddHeadErrKey(L"USER_HINT_ZUBEHOER_UPDATE_INCOMPLETE");
  GetHint().AddTailError(hints);
}

bool Y_PositionsAktualisierer::AktualisiereVermassung() {
  const auto source = m_source->CreateMengenBearbeiter(true), target = m_target->CreateMengenBearbeiter(true);
  if (!source || !target) return false;
  Y_Error hints;
  // A partner's line that nobody has matched may come by the square metre, where one piece is sold.
  const bool zaehltGleich = !m_target->GetMengenBasis().IsHandEingabe() ||
                            Y_EinheitenUmrechner::AreEinheitenCompatible(m_source->GetMenge().GetEinheit(),
                                                                         m_target->GetMenge().GetEinheit(), NoError());
  if (source->GetVermassungsArt() != target->GetVermassungsArt() || !zaehltGleich) {
    GetHint().AddTailErrKey(L"USER_HINT_UPDATE_VERMASSUNGSART");
  } else if (source->IsAufmassAktiv() != target->IsAufmassAktiv()) {
    GetHint().AddTailErrKey(L"USER_HINT_UPDATE_VERMASSUNG_EINZELMASS");
  } else {
    const Y_MassListe& von = std::as_const(*source).GetEinzelMengen();
    Y_MassListe& nach = target->GetEinzelMengen();
    for (int i = 0; i < std::min(von.Anzahl(), nach.Anzahl()); ++i) {
      const Y_AufmassListenMass* const zeilen = von.pElement(i)->GetAufmassListenMass();
      Y_AufmassListenMass* const liste = nach.pElement(i)->GetAufmassListenMass();
      if (zeilen && liste) liste->TakeEintraege(*zeilen);
      else
        nach.pElement(i)->SetMassDaten(InEinheitVon(nach.pElement(i)->GetMenge(), von.pElement(i)->GetMenge()), hints);
    }
    if (m_target->GetMengenBasis().IsHandEingabe())
      target->SetGesamtMenge(InEinheitVon(target->GetGesamtMenge(), source->GetGesamtMenge()));
  }
  AddHints(hints);
  return true;
}

bool Y_PositionsAktualisierer::AktualisiereTechnik() {
  using Auswertung = Y_PosTabAuswertungsAktualisierer;
  Auswertung auswertung(Auswertung::EigeneBasis, GetWorkerThread());
  Y_ErrorLog log;
  bool ok = false;
  if (auto* target = dynamic_cast<Y_KonstruktionsEntry*>(m_target)) {
    const auto& source = dynamic_cast<const Y_KonstruktionsEntry&>(*m_source);
    const Y_ExchangeItemClass anbauten(L"anbauten");
    const auto baue = [&] {
      return (GetAnbauten(source).size() == GetAnbautenFuer(source, *target).size() || AktualisiereAnbauten()) &&
             auswertung.DoWork(target, source.GetTechnikdaten(), source.GetGrunddaten(), log);
    };
    // Without its new technique it gets no new attachments either.
    ok = YOhneVerwaisteSaetze([&] { return Auswertung::TakeAntwort(*target, &anbauten, log, baue); });
    if (ok && !HaveGleicheAnbauten(source, *target)) GetHint().AddTailErrKey(L"USER_HINT_UPDATE_ANBAUTEN");
  } else {
    const auto& source = dynamic_cast<const Y_TechnikArtikelEntry&>(*m_source);
    ok = auswertung.DoWork(dynamic_cast<Y_TechnikArtikelEntry*>(m_target), source.GetTechnikdaten(), log);
  }
  if (!ok) GetError().AddTailErrKey(L"ERR_KANN_NICHT_AUSGEWERTET_WERDEN");
  return YEndStep(ok, log, GetError());
}

// A summed accessory is listed and priced by the sum in its own table: there it stays as it is, and is never copied.
bool Y_PositionsAktualisierer::AktualisiereZubehoere() {
  Y_Error hints;
  const auto bleibt = [&](const IZubehoerEntry& summiertes) {
    hints.AddTailErrKey(L"USER_HINT_ZUBEHOER_UPDATE_SUMMIERT",
                        {Y_LumoHelper::GetPosTabEntryIdentification(&summiertes, true)});
  };
  const auto kopiere = [&](const IZubehoerEntry& source, const IZubehoerEntry* bisher) {
    auto neu = Y_PosTabEntryFactory::CreateZubehoerByClassName(m_target, source.ClassName());
    if (!neu || !neu->CopyFrom(&source)) return std::unique_ptr<IZubehoerEntry>();
    Y_PosTabEntryBaseSettingsChecker::ResetSummiertesZubehoer(*neu);
    if (bisher && !KeepFremde(*neu, *bisher, source, *m_source)) neu = nullptr;
    return neu;
  };
  const auto werteAus = [&](IZubehoerEntry& zubehoer, const IZubehoerEntry& source, IZubehoerEntry* bisher) {
    if (FolgeEigenerPosition(zubehoer, source, bisher) &&
        TakeEigenePreise(zubehoer, *m_source, m_target->GetBeleg(), bisher))
      return true;
    // Else it would have the price of the source, and keep it as what was sold when the user tries again.
    const Y_ID kid = zubehoer.GetKid();
    if (bisher) m_target->ExchangeZubehoer(kid, bisher->CreateCopy(m_target));
    else m_target->DeleteZubehoer(kid);
    return false;
  };
  const auto setzeEin = [&](const IZubehoerEntry& source, IZubehoerEntry* bisher, auto step) {
    std::unique_ptr<IZubehoerEntry> neu = kopiere(source, bisher);
    IZubehoerEntry* const zubehoer = neu.get();
    return step(std::move(neu)) && werteAus(*zubehoer, source, bisher);
  };
  const std::vector<const IZubehoerEntry*> sources = Select<IZubehoerEntry>(m_source->GetZubehoerListe());
  std::vector<const IZubehoerEntry*> targets =
      OhneFremde(Select<IZubehoerEntry>(m_target->GetZubehoerListe()), sources, *m_source);
  const bool ok = Abgleichen(
      sources, targets,
      [&](const IZubehoerEntry& target) {
        if (target.IsSummiertesZubehoer()) bleibt(target);
        else m_target->DeleteZubehoer(Y_ID(target.GetKid()));
      },
      [&](const Y_ID& kid, const IZubehoerEntry& source) {
        IZubehoerEntry& target = *m_target->FindZubehoer(kid);
        if (target.IsSummiertesZubehoer()) {
          if (target.GetStueck() != source.GetStueck() || target.GetMenge() != source.GetMenge()) bleibt(target);
          return true;
        }
        const auto bisher = target.CreateCopy(m_target);
        if (target.ClassName() != source.ClassName())
          return setzeEin(source, bisher.get(),
                          [&](auto neu) { return m_target->ExchangeZubehoer(kid, std::move(neu)); });
        if (!m_target->UpdateZubehoer(kid, kopiere(source, bisher.get()).get())) return false;
        target.SetDirty(IPosTabEntry::CauseOwnerMenge);  // a sill is as wide as its own window
        return TakeEigeneRabatte(target, source) && werteAus(target, source, bisher.get());
      },
      [&](const IZubehoerEntry& source) {
        return setzeEin(source, nullptr, [&](auto neu) {
          if (neu) neu->SetPosNbr(Y_PosNummer());  // its old one would count as taken
          return m_target->AppendZubehoer(std::move(neu));
        });
      });
  if (!ok) return false;
  for (const IZubehoerEntry* ueberzaehliges : targets)
    hints.AddTailErrKey(L"USER_HINT_ZUBEHOER_UPDATE_UEBERZAEHLIG",
                        {Y_LumoHelper::GetPosTabEntryIdentification(ueberzaehliges, true)});
  AddHints(hints);
  return true;
}

bool Y_PositionsAktualisierer::AktualisiereAnbauten() {
  // An attachment is priced with its window only.
  const bool anPartner = IsVerkaufAnPartner(*m_source, m_target->GetBeleg());
  const auto bewertete = anPartner ? m_source->CreateCopy(m_target->GetPosTab()) : nullptr;
  if (anPartner && !Y_PartnerPreise().DoWorkForCopy(*bewertete, *m_source)) return false;
  std::vector<const IPosExtensionEntry*> targets = GetAnbautenFuer(*m_source, *m_target);
  const bool kopiert = Abgleichen(
      GetAnbauten(anPartner ? *bewertete : *m_source), targets,
      [&](const IPosExtensionEntry& target) { m_target->DeletePosExtension(Y_ID(target.GetKid())); },
      [&](const Y_ID& kid, const IPosExtensionEntry& source) {
        IPosExtensionEntry& target = *m_target->FindPosExtension(kid);
        const auto bisher = target.CreateCopy(m_target);
        const bool ok =
            m_target->UpdatePosExtension(kid, &source) && FolgeEigenerPosition(target, source, bisher.get());
        if (ok && anPartner) KeepVerkaufsPreis(target, *bisher);
        return ok;
      },
      [&](const IPosExtensionEntry& source) {
        auto neu = Y_PosTabEntryFactory::CreatePosErgaenzungByClassName(m_target, source.ClassName());
        IPosExtensionEntry* const anbau = neu.get();
        return neu && neu->CopyFrom(&source) && m_target->AppendPosExtension(std::move(neu)) &&
               FolgeEigenerPosition(*anbau, source);
      });
  // A copy still names the source's record in the technique module, which would be renewed and deleted with it.
  return kopiert && std::ranges::all_of(dynamic_cast<Y_KonstruktionsEntry&>(*m_target).GetAnbauten(),
                                        &Y_AnbauEntry::DoAfterUebernahme);
}

bool Y_PositionsAktualisierer::AktualisiereBAnweisungen() {
  Y_ViewContainerSequenz rows;
  // Of two handles only the second may have an instruction.
  Y_PositionsBAnweisungsErmittler ermittler(Y_PositionsBAnweisungsErmittler::MitLeeren);
  Y_PositionsBAnweisungsAktualisierer aktualisierer(Y_PositionsBAnweisungsAktualisierer::NachArtikelNr);
  if (!ermittler.DoWork(dynamic_cast<Y_KonstruktionsEntry*>(m_source), rows))
    GetError().AddTailError(ermittler.GetError());
  else if (!aktualisierer.DoWork(dynamic_cast<Y_KonstruktionsEntry*>(m_target), rows))
    GetError().AddTailError(aktualisierer.GetError());
  else return true;
  return false;
}

bool Y_PositionsAktualisierer::AktualisiereNotizen() {
  m_target->SetNotiz(m_source->GetNotiz(L"\n"), L"\n");
  return true;
}

bool Y_PositionsAktualisierer::AktualisierePositionsPreis() {
  const bool ausEinkauf = m_source->UseBestellMode() && !m_target->UseBestellMode();
  if (ausEinkauf || IsVerkaufAnPartner(*m_source, m_target->GetBeleg())) return true;  // it has no sales price to give
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const auto source = m_source->CreatePreisBearbeiter(mandant, Y_PosTabEntryPreis::Default());
  if (!TakeErgaenzungsPreise(*m_target, *m_source)) return false;
  const Y_PosTabEntryAccess aenderung(m_target);
  Y_ArtikelPreis& preis = m_target->GetDaten().m_artikelPreis;
  // As it was agreed: a total may be no round unit price.
  const double jeEinheit = InEinheitVon(m_source->GetMenge(), Y_Menge(1, m_target->GetMenge().GetEinheit()));
  const double menge = m_target->GetMenge().GetValue();
  const double zuschlaege = menge > 0 ? GetZuschlaegeImPreis(*m_source, *m_target).ToDouble() / menge : 0;
  bool changed = false;
  return source && preis.ChangeArtikelPreisTo(mandant, source->GetKorrArtikelPreis() * jeEinheit + zuschlaege, changed);
}
