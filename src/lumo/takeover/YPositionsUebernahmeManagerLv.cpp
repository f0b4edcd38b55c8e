// Entries of a bill of quantities become positions of a quote or a main order. The caller has prepared what they
// become.
#include "lumo/boq/YGebotsPreise.h"
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvPositionsStatusManager.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/takeover/YGleicheTeile.h"
#include "lumo/takeover/YLvAnteile.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YAtWorkFlowFault.h"
#include "platform/trade/YMenge.h"

namespace {

using Positionen = std::vector<std::unique_ptr<IPositionEntry>>;
struct Anfrage {  // one request for an entry
  Y_UebernahmeLauf& Lauf;
  IBeleg &Lv, &Ziel;
  const ILvTabEntry& Entry;
  const Y_PosUebData& Auftrag;

  bool IsFuerZubehoer() const { return Auftrag.ZielEntry && Auftrag.ZielEntry->IsZubehoer(); }
  IPositionEntry* GetVorlage() const { return dynamic_cast<IPositionEntry*>(Auftrag.ZielEntry); }
};

// ---- What of the entry is still free

// What counts a quantity is answered by one piece.
bool TakesMenge(const IPositionEntry& position) {
  return position.IsArtikelEntry() || position.IsFreeArtikelEntry() || position.IsTechnikArtikelEntry();
}

// That can take more of the entry. Accessories of further windows have a sum of their own: a second piece of the first
// one would charge its windows twice.
IPositionEntry* FindUebernommeneLvPosition(const Anfrage& anfrage) {
  const Y_PosUebData& auftrag = anfrage.Auftrag;
  IPositionEntry* const position = auftrag.ZielPosId.IsNull()
                                       ? anfrage.Lauf.FindAusLv(anfrage.Ziel, auftrag.PosId)
                                       : anfrage.Ziel.GetPositionsDaten()->pFindPosition(auftrag.ZielPosId.ToKid());
  const bool hatStuecke = position && (position->SupportsPosUebernahme() || auftrag.Stuecke.IsEmpty());
  return hatStuecke && !position->IsSumZubehoerEntry() ? position : nullptr;
}

// A line for the whole quantity takes the place of what another document has of the entry. No: the rest suffices.
bool ErsetztAndere(const Anfrage& anfrage) {
  const IPositionEntry* const neue = anfrage.GetVorlage();
  const Y_LvPositionsStatus& status = *anfrage.Entry.GetPosState();
  return neue && TakesMenge(*neue) && !status.IsLeer() && !status.IsStkBasiert() && anfrage.Lv.GetVorgang() &&
         YGetMengeJeStueck(*neue, anfrage.Entry) > status.GetUebergebbareMenge(anfrage.Entry.GetMenge().GetValue());
}

// Does what is summed count further windows, too? Handles that answer an entry of their own do so only in place of
// those that have left: the tender still asks for them, and they are offered already.
bool ZaehltWeitere(const IZubehoerEntry& summiertes, const Y_LvTab& lvTab) {
  const auto* const zubehoer = dynamic_cast<const Y_ZubehoerEntry*>(&summiertes);
  const IPositionEntry* const summe = zubehoer ? zubehoer->FindSumme() : nullptr;
  const ILvTabEntry* const gefragte = summe ? lvTab.pFindKey(summe->GetVorgaengerPosId()) : nullptr;
  if (!gefragte) return summe != nullptr;
  double gezaehlte = 0;
  for (const IPositionEntry* const position : *summe->GetPosTab())
    if (position->GetVorgaengerPosId() == gefragte->GetKid()) gezaehlte += YGetMengeJeStueck(*position, *gefragte);
  const double fehlende = gefragte->GetMenge().GetValue() - gezaehlte;
  return !gefragte->IsUebergebbar() && fehlende > 0 && !AreDoublesEqual(fehlende, 0);
}

// Both sell and offer the same ones.
bool HatGleichesZubehoer(const Anfrage& anfrage, const IPositionEntry& neue, const IPositionEntry& bisherige) {
  const std::vector<const IZubehoerEntry*> eigene(neue.GetZubehoerListe()->begin(), neue.GetZubehoerListe()->end());
  std::vector<const IZubehoerEntry*> dortige(bisherige.GetZubehoerListe()->begin(),
                                             bisherige.GetZubehoerListe()->end());
  const std::vector<const IZubehoerEntry*> gleiche = YFindGleiche(eigene, dortige);
  const auto istGleich = [](const IZubehoerEntry* eigenes, const IZubehoerEntry* dortiges) {
    return dortiges && YZaehltInPosition(*eigenes) == YZaehltInPosition(*dortiges);
  };
  return std::ranges::equal(eigene, gleiche, istGleich) &&
         std::ranges::all_of(dortige, [&](const IZubehoerEntry* uebriges) {
           return ZaehltWeitere(*uebriges, *anfrage.Entry.GetLvTab());
         });
}

// What a free article is, its user says.
bool IsGleicherArtikel(const IPositionEntry& neue, const IPositionEntry& bisherige) {
  return neue.GetArtikelNr() == bisherige.GetArtikelNr() &&
         neue.IsFreeArtikelEntry() == bisherige.IsFreeArtikelEntry() &&
         (!neue.IsFreeArtikelEntry() || neue.GetKurzBez() == bisherige.GetKurzBez());
}
bool IsGleicheBauart(const Anfrage& anfrage, const IPositionEntry& neue, const IPositionEntry& bisherige) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  return !Y_PositionsUebernahmeManager::IsAndersGebaut(&bisherige, &neue) && IsGleicherArtikel(neue, bisherige) &&
         HatGleichesZubehoer(anfrage, neue, bisherige) &&
         (!neue.IsFreeArtikelEntry() ||
          neue.GetAuszuweisendenEinzelPreis(mandant) == bisherige.GetAuszuweisendenEinzelPreis(mandant));
}
bool Joins(const Anfrage& anfrage, const IPositionEntry& bisherige) {
  const IPositionEntry* const neue = anfrage.GetVorlage();
  return !neue || !anfrage.Auftrag.ZielPosId.IsNull() || IsGleicheBauart(anfrage, *neue, bisherige);
}

bool IsMehrAlsRundung(double unterschied, const IBeleg& beleg) {  // which may come to a cent
  return std::abs(unterschied) > 1.5 * beleg.GetMandantenWaehrung().GetKleinstenBetrag().ToDouble();
}

// A lump sum stays, however much there is by then.
bool IsPauschale(IPositionEntry& vorlage, IPositionEntry& bisherige) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const auto neu = Y_PositionsPreis::CreateOhneOptionen(vorlage, mandant, 0);
  const auto bisher = Y_PositionsPreis::CreateOhneOptionen(bisherige, mandant, 0);
  return neu && bisher && neu->GetGesamtPreis() == bisher->GetGesamtPreis();
}

// What the other one would cost more by the prices of the prepared entry, for its article and all that both have below
double GetMehrPreis(IPosTabEntry& neuer, IPosTabEntry& bisheriger) {
  const auto getPreis = [](const IPosTabEntry& entry) {
    return entry.GetArtikelPreis().GetKorrArtikelPreis(Y_LumoAnsicht::Mandant());
  };
  const bool ohneMenge = bisheriger.GetMenge().GetValue() == 0;  // nobody had said how much
  double mehr = (getPreis(neuer) - getPreis(bisheriger)) * (ohneMenge ? neuer : bisheriger).GetMenge().GetValue();
  for (const auto& [teil, bisheriges] :
       YFindPaare(Y_AnyEntryVisitor::GetChildren(neuer), Y_AnyEntryVisitor::GetChildren(bisheriger)))
    mehr += GetMehrPreis(*teil, *bisheriges) * teil->GetStueck();
  return mehr;
}

// An entry has grown. What is charged on it stays as it was, until somebody types its new amount.
void AddFruehereZuschlaege(const Y_LvTab& lvTab, const IBeleg& ziel, Y_String_Array& positionen) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const auto gebot = YGetGebotsPreise(lvTab, mandant);
  for (const IPositionEntry* const position : *ziel.GetPositionsDaten()) {
    const ILvTabEntry* const entry = lvTab.pFindKey(position->GetVorgaengerPosId());
    if (entry && entry->IsMarkupItemEntry() &&
        IsMehrAlsRundung(
            (position->GetAuszuweisendenGesamtPreis(mandant) - gebot.at(entry->GetKid()).Betrag).ToDouble(), ziel))
      positionen.AddTail(Y_LumoHelper::GetPosTabEntryIdentification(position));
  }
}

// The first metres had a price in cents. With the others they cost what was bid.
void TakeGebotsPreis(IPositionEntry& position, IPositionEntry& vorlage) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const auto bisher = Y_PositionsPreis::CreateOhneOptionen(position, mandant, 0);
  const auto gebot = Y_PositionsPreis::CreateOhneOptionen(vorlage, mandant, 0);
  if (bisher && gebot && bisher->GetGesamtPreis() != gebot->GetGesamtPreis())
    bisher->ChangeGesamtPreisTo(gebot->GetGesamtPreis().ToDouble(), false);
}

bool IsNochFrei(const IPositionEntry& position) {  // no later document has any of it
  return position.GetSplittbareStk().Anzahl() == position.GetStueck();
}

struct Antwort {
  enum { MehrStuecke, GanzeMenge, NeueZeile } Art;
  IPositionEntry* Bisherige = nullptr;           // takes the pieces, or grows
  std::vector<IPositionEntry*> Betroffene = {};  // others that change with it
  std::vector<IPositionEntry*> Ersetzte = {};    // stay in their documents, where they can still be ordered
};
// None: there is no such position, which is reported.
std::optional<Antwort> FindAntwort(const Anfrage& anfrage) {
  const Y_PosUebData& auftrag = anfrage.Auftrag;
  if (IPositionEntry* const bisherige = FindUebernommeneLvPosition(anfrage)) {
    // An entry that asks for more by now makes its one piece larger: a second one would have the whole quantity again.
    // Only what is prepared for the rest can be another article, or come after the others are ordered.
    const IPositionEntry* const neue = anfrage.GetVorlage();
    const bool istRest = neue && !ErsetztAndere(anfrage);
    const bool waechst = !istRest || (IsNochFrei(*bisherige) && IsGleicherArtikel(*neue, *bisherige));
    if (!auftrag.StkBasiert && auftrag.ZielPosId.IsNull() && bisherige->GetStueck() == 1 && TakesMenge(*bisherige) &&
        waechst)
      return Antwort{Antwort::GanzeMenge, bisherige, {bisherige}};
    if (Joins(anfrage, *bisherige)) return Antwort{Antwort::MehrStuecke, bisherige};
  }
  Antwort neue{Antwort::NeueZeile};
  if (ErsetztAndere(anfrage)) {
    for (const Y_LvAnteil& anteil : YFindAnteile(anfrage.Lauf, anfrage.Entry)) neue.Ersetzte.push_back(anteil.Position);
    if (neue.Ersetzte.empty() || std::ranges::count(neue.Ersetzte, nullptr) > 0) {  // an order has it
      Y_Error welche;
      welche.AddTailError(Y_LumoHelper::GetLvTabEntryIdentification(&anfrage.Entry));
      YReportError(Y_AtWorkFlowFault::WorkFlowFaultPosState().Get(), {}, welche);
      return std::nullopt;
    }
    neue.Betroffene = neue.Ersetzte;
  }
  if (anfrage.IsFuerZubehoer())
    for (const Y_ID& kid : auftrag.ZielPosIds) {
      neue.Betroffene.push_back(anfrage.Ziel.GetPositionsDaten()->pFindPosition(kid));
      if (neue.Betroffene.back()) continue;
      YReportError(L"ERF_ERR_POS_NOT_FOUND_KEY", {kid.ToString()});
      return std::nullopt;
    }
  return neue;
}

// What later documents have already stays as it is: nobody would bill what it gets now. No: reported.
bool IsNochFrei(const Antwort& antwort) {
  const auto vergebene =
      std::ranges::find_if(antwort.Betroffene, [](const IPositionEntry* position) { return !IsNochFrei(*position); });
  if (vergebene == antwort.Betroffene.end()) return true;
  Y_Error welche;
  welche.AddTailError(Y_LumoHelper::GetPosTabEntryIdentification(*vergebene));
  return YReportError(Y_AtWorkFlowFault::WorkFlowFaultPosState().Get(), {}, welche);
}

// ---- Lines of its own

// A line that was made from the same template stays beside it.
std::unique_ptr<IPositionEntry> CopyVorlage(const IPositionEntry& vorlage, const Anfrage& anfrage) {
  auto kopie = vorlage.CreateCopy(anfrage.Ziel.GetPositionsDaten());
  if (anfrage.Lauf.Holds(anfrage.Ziel, kopie->GetKid())) Y_PositionsUebernahmeManager::GiveNeueId(*kopie);
  return kopie;
}

// Copies of the positions, each with the accessory, and after them the position that sums these. None: failed.
Positionen CreateSummiertesZubehoer(const Anfrage& anfrage, const std::vector<IPositionEntry*>& traeger) {
  Y_PosTab* const ziel = anfrage.Ziel.GetPositionsDaten();
  auto* vorlage = dynamic_cast<IZubehoerEntry*>(anfrage.Auftrag.ZielEntry);
  const auto* owner = dynamic_cast<const Y_SumZubehoerEntry*>(anfrage.Auftrag.ZielEntry->GetOwner());
  if (!vorlage || !owner) return {};
  std::unique_ptr<IPositionEntry> kopie = CopyVorlage(*owner, anfrage);
  auto& summe = static_cast<Y_SumZubehoerEntry&>(*kopie);
  summe.SetRefZubehoerTo(vorlage);

  Positionen positionen;
  for (const IPositionEntry* const original : traeger) {
    IPositionEntry& position = *positionen.emplace_back(original->CreateCopy(ziel));
    auto neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
    Y_ZubehoerEntry* zubehoer = neu.get();
    if (!zubehoer->CopyFrom(vorlage) || !position.AppendZubehoer(std::move(neu)) ||
        !Y_SumZubehoerManager(ziel).InitSumZubehoerRef(zubehoer, &summe))
      return {};
  }
  positionen.push_back(std::move(kopie));
  return positionen;
}

// The last one stands for the entry. None: failed.
Positionen CreatePositionForLvUebernahme(const Anfrage& anfrage, const Antwort& antwort) {
  if (anfrage.IsFuerZubehoer()) return CreateSummiertesZubehoer(anfrage, antwort.Betroffene);
  Positionen positionen;
  if (const IPositionEntry* const vorlage = anfrage.GetVorlage()) positionen.push_back(CopyVorlage(*vorlage, anfrage));
  else YReportError(L"ERR_LUMO_LV_OHNE_FOLGEPOSITION");
  return positionen;
}

}  // namespace

bool Y_PositionsUebernahmeManager::TakeAusLv(const Schritt& schritt, Y_Uebergabe an) {
  using LvManager = Y_LvPositionsStatusManager;
  Y_PosUebData auftrag = schritt.Auftrag;
  if (auftrag.ZielEntry && auftrag.ZielEntry->IsZubehoer()) {  // summed: each further piece would charge all again
    auftrag.StkBasiert = false;
    auftrag.Stuecke = auftrag.Stuecke.First(1);
  }
  Y_LvTab* lvTab = schritt.Von.GetLeistungsVerzeichnis()->GetLeistungsVerzeichnisDaten();
  ILvTabEntry* entry = lvTab && schritt.Nach.GetPositionsDaten() ? lvTab->pFindKey(auftrag.PosId) : nullptr;
  if (!entry) return YReportError(L"ERF_ERR_POS_NOT_FOUND_KEY", {auftrag.PosId.ToString()});

  const bool angebot = an == Y_Uebergabe::Angebot;
  if (!(angebot ? LvManager::IsUebergebbarInAngebot : LvManager::IsUebergebbarInHauptAuftrag)(entry, auftrag))
    return false;
  auto uebergeben =
      (angebot ? LvManager::CreateStateForSrcAfterUebergabeInAngebot
               : LvManager::CreateStateForSrcAfterUebergabeInHauptAuftrag)(entry, auftrag, schritt.Nach.GetKid());
  if (!uebergeben) return false;
  const auto buche = [&] { return entry->SetState(std::move(uebergeben)); };  // no sum depends on it
  if (auftrag.IsNurVerwerfen()) return buche();

  const Anfrage anfrage{schritt.Lauf, schritt.Von, schritt.Nach, *entry, auftrag};
  const std::optional<Antwort> antwort = FindAntwort(anfrage);
  if (!antwort || !IsNochFrei(*antwort)) return false;
  const Y_StatusZeile bisherige{&schritt.Nach, antwort->Bisherige};
  IPositionEntry* const vorlage = anfrage.GetVorlage();
  const bool waechst = antwort->Art == Antwort::GanzeMenge;
  const double anderswo = waechst ? YGetMengeBeiAnderen(schritt.Lauf, *entry, *bisherige.Position) : 0;
  const bool waechstWieVorlage =
      waechst && vorlage &&
      AreDoublesEqual(YGetMengeJeStueck(*vorlage, *entry) + anderswo, entry->GetMenge().GetValue());
  bool gleicherPreis = false;
  if (vorlage && bisherige) {  // the first ones keep their price and their VAT
    const Y_LStringW name = Y_LumoHelper::GetPosTabEntryIdentification(bisherige.Position);
    gleicherPreis = (waechstWieVorlage && IsPauschale(*vorlage, *bisherige.Position)) ||
                    !IsMehrAlsRundung(GetMehrPreis(*vorlage, *bisherige.Position), schritt.Nach);
    if (!gleicherPreis) m_andererPreis.AddTail(name);
    if (IsAndersVersteuert(bisherige.Position, vorlage, {})) m_andererMwstSatz.AddTail(name);
  }
  const Y_PosHerkunft herkunft{entry->GetKid(), schritt.Von.GetKid(), schritt.Von.GetBelegArt()};
  if (!entry->GetPosState()->IsLeer() && m_vergleiche.empty())  // it has grown: once, when all is there
    CompareAmEnde([this, lvTab, ziel = &schritt.Nach] { AddFruehereZuschlaege(*lvTab, *ziel, m_andererPreis); });
  if (waechst) {
    if (!Y_EntrySteps::TakeLvMenge(*bisherige.Position, *entry, false, anderswo)) return false;
    if (gleicherPreis && waechstWieVorlage) TakeGebotsPreis(*bisherige.Position, *vorlage);
    return schritt.Lauf.Update(bisherige) && buche();
  }
  if (antwort->Art == Antwort::MehrStuecke) {
    auto status =
        Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(an, bisherige.GetStatus(), auftrag, herkunft);
    return status && buche() && schritt.Lauf.Put(bisherige, std::move(status));
  }

  Positionen positionen = CreatePositionForLvUebernahme(anfrage, *antwort);
  if (positionen.empty()) return false;
  if (auftrag.PosUebernahme)
    positionen.back()->SetState(Y_PositionsStatusManager::CreateStateForDestAfterUebernahme(an, auftrag, herkunft));
  // The new one can be refused, and comes first. The others take the places of their originals whatever their hooks
  // say.
  const auto uebernimm = [&](Position& position) { return schritt.Lauf.TakeOver(schritt.Nach, std::move(position)); };
  const IPositionEntry& neue = *positionen.back();
  if (!uebernimm(positionen.back())) return false;
  const bool alleinGewaehlt = m_auftraege->Anzahl() == 1;
  if (entry->IsPreisDarstNEP() && YZaehlt(neue) && !alleinGewaehlt) Y_PosUebAuftraege::ReportVerkauft(neue);
  positionen.pop_back();
  bool ok = buche();
  for (Position& position : positionen) ok &= uebernimm(position);
  for (const IPositionEntry* const ersetzte : antwort->Ersetzte)
    YGetActiveErrorHandler().HandleHint(
        L"ERF_HINT_GANZE_MENGE_AUCH_ANDERSWO",
        {Y_LumoHelper::GetPosTabEntryIdentification(ersetzte), ersetzte->GetBeleg()->GetBelegNummer()});
  return ok;
}
