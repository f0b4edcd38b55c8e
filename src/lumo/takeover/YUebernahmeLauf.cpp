#include "lumo/takeover/YUebernahmeLauf.h"

#include <map>
#include <set>

#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"

// ---- A line

Y_ID Y_StatusZeile::GetKid() const { return Position ? Position->GetKid() : Abzug->GetKid(); }

const Y_PositionsStatus* Y_StatusZeile::GetStatus() const {
  return Position ? Position->GetPosState() : Abzug->GetPosState();
}

const Y_PosHerkunft& Y_StatusZeile::GetHerkunft() const {
  static const Y_PosHerkunft s_keine;
  const Y_PositionsStatus* const status = GetStatus();
  return status ? status->GetHerkunft() : s_keine;
}
Y_PosHerkunft Y_StatusZeile::AlsHerkunft() const { return {GetKid(), Beleg->GetKid(), Beleg->GetBelegArt()}; }
bool Y_StatusZeile::ComesFrom(const Y_PosHerkunft& herkunft) const {
  return GetHerkunft().PosId == herkunft.PosId && GetHerkunft().BelegId == herkunft.BelegId;
}

static int CountBenoetigte(const IPositionEntry& position, const IPositionEntry& summe, const Y_OffeneStuecke& offene) {
  const bool option = YZaehlt(summe) && !YZaehlt(position);
  const int ohne = offene ? offene(position) : option ? position.GetUebergebbareStk().Anzahl() : 0;
  return position.GetStueck() - position.GetVerworfeneStueckZahl() - ohne;
}

void YComputeBedarf(Y_ArtikelMenge& menge, const IPositionEntry& summe, const Y_OffeneStuecke& offene) {
  menge = summe.GetArtikelMenge();
  Y_Kid_Array bezug;
  if (!summe.GetMengenServer() || !summe.GetPosBezugsListe(bezug)) return;  // an article, or summed by a partner
  std::vector<std::unique_ptr<IPositionEntry>> teile;
  Y_PosTabEntryListe gezaehlte;
  for (const Y_ID& kid : bezug) {
    IPositionEntry* position = summe.GetPosTab()->pFindPosition(kid);
    const int stueck = position ? CountBenoetigte(*position, summe, offene) : 0;
    if (stueck <= 0) continue;
    if (stueck < position->GetStueck()) {
      teile.push_back(position->CreateCopyExceptSubPos(summe.GetPosTab()));
      position = teile.back().get();
      position->SetState(Y_PositionsStatusManager::CreateStateDefault(stueck));
    }
    gezaehlte.AddTail(position);
  }
  menge.SetDirty(&gezaehlte);
}

double YGetBedarf(const IPositionEntry& summe, const Y_OffeneStuecke& offene) {
  Y_ArtikelMenge menge;
  YComputeBedarf(menge, summe, offene);
  return menge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit).GetValue();
}

// ---- The run

struct Y_UebernahmeLauf::Teilnehmer {
  Teilnehmer(IBeleg& beleg, const Y_ID& von)
      : Beleg(beleg),
        Von(von),
        AbzTab(Y_AbzTab::Of(beleg)),
        PosTab(beleg.IsAbschlagsZahlung() ? nullptr : beleg.GetPositionsDaten()) {
    if (AbzTab) AbzPause.emplace(*AbzTab);
    if (PosTab) PosPause.emplace(*PosTab, Y_PosTab::OhneBelegUpdate);
  }

  struct LvAntwort {
    Y_ID Entry, Position;
  };
  // What finds its lines: each directory is made when it is first asked for, and learns of what comes after that.
  struct Verzeichnisse {
    std::optional<Y_HerkunftsIndex> Herkunft;
    std::optional<Y_Kid_Set> Kids;
    std::optional<std::vector<LvAntwort>> AusLv;  // by the entries; those of one entry in the order of the table
  };
  std::span<const Y_ID> GetUebernommene(const Y_ID& vorgaengerPos) {
    auto& herkunft = Verzeichnis.Herkunft;
    if (!herkunft && AbzTab) herkunft.emplace(*AbzTab);
    if (!herkunft && PosTab) herkunft.emplace(*PosTab);
    return herkunft ? herkunft->GetUebernommene(vorgaengerPos) : std::span<const Y_ID>();
  }
  Y_Kid_Set& GetKids() {
    if (Verzeichnis.Kids) return *Verzeichnis.Kids;
    std::vector<Y_ID> kids;
    const auto add = [&](const auto* table) {
      if (!table) return;
      kids.reserve(kids.size() + std::size_t(table->Anzahl()));
      for (const auto* zeile : *table) kids.push_back(zeile->GetKid());
    };
    add(AbzTab);
    add(PosTab);
    return Verzeichnis.Kids.emplace(kids);
  }
  // The first position for an entry of the bill that gives them: the copy of a bill has the same ids. They are asked
  // for in the order of the bill, and so stand side by side: a hash would send each question to another end of the
  // memory.
  IPositionEntry* FindAusLv(const Y_ID& lvPos) {
    if (!PosTab) return nullptr;
    auto& ausLv = Verzeichnis.AusLv;
    if (!ausLv) {
      ausLv.emplace().reserve(std::size_t(PosTab->Anzahl()));
      for (const IPositionEntry* position : *PosTab)
        if (const Y_ID entry = GetLvEntry(*position); entry.IsValid()) ausLv->push_back({entry, position->GetKid()});
      std::ranges::stable_sort(*ausLv, {}, &LvAntwort::Entry);
    }
    const auto erste = std::ranges::lower_bound(*ausLv, lvPos, {}, &LvAntwort::Entry);
    return erste == ausLv->end() || erste->Entry != lvPos ? nullptr : PosTab->pFindPosition(erste->Position);
  }
  void RememberLvPosition(const IPositionEntry& position) {
    auto& ausLv = Verzeichnis.AusLv;
    if (const Y_ID entry = ausLv ? GetLvEntry(position) : Y_ID(); entry.IsValid())
      ausLv->insert(std::ranges::upper_bound(*ausLv, entry, {}, &LvAntwort::Entry), {entry, position.GetKid()});
  }
  Y_ID GetLvEntry(const IPositionEntry& position) const {  // invalid: it comes from elsewhere
    const Y_QuendObjInfo* const lv = position.GetLvPosInfo();
    return lv && lv->GetOwnerKid() == Von && !position.IsImported() ? lv->GetKid() : Y_ID();
  }
  void RememberHerkunft(const Y_ID& kid, const Y_PositionsStatus* status) {
    if (Verzeichnis.Herkunft) Verzeichnis.Herkunft->Add(kid, status);
  }
  bool Remember(const Y_ID& kid, const Y_PositionsStatus* status) {  // true: the id is new
    RememberHerkunft(kid, status);
    return GetKids().Add(kid);
  }
  // The last first: else every line that goes would move all that are still to go.
  void RemoveZeilen() {
    for (; !Entfernte.empty(); Entfernte.pop_back()) {
      Y_ListPos pos;
      if (PosTab && PosTab->pFindPosition(Entfernte.back(), pos)) PosTab->RemoveAt(pos);
      if (AbzTab && AbzTab->pFindKey(Entfernte.back(), pos)) AbzTab->RemoveEntry(pos);
    }
  }
  // The lines in which a position of that document stands here: a part that was built anew has one of its own. An
  // option that has stayed there has none, but that of another order may have its id. Only the copies that an invoice
  // has of a contract name no origin.
  Y_Kid_Array GetKidsHier(const Y_ID& beleg, const Y_ID& kid) {
    Y_Kid_Array hier;
    for (const Y_ID& zeile : GetUebernommene(kid))
      if (const IPositionEntry* position = PosTab->pFindPosition(zeile);
          position && position->GetVorgaengerBelegId() == beleg)
        hier.AddIfNew(zeile);
    const auto kopie = Kopien.find(kid);
    if (!beleg.IsValid() && hier.IsEmpty() && GetKids().Contains(kid))
      hier.AddTail(kopie == Kopien.end() ? kid : kopie->second);
    return hier;
  }
  // A summed position that has arrived counts the positions that came from where it did.
  void LinkSummenPositionen() {
    for (const Y_ID& kid : std::exchange(NeueSummen, {})) {
      auto* summe = dynamic_cast<Y_SumPosTabEntry*>(PosTab->pFindPosition(kid));
      Y_Kid_Array dort, hier;
      if (!summe || !summe->GetPosBezugsListe(dort)) continue;
      for (const Y_ID& position : dort)
        for (const Y_ID& zeile : GetKidsHier(summe->GetVorgaengerBelegId(), position)) hier.AddTail(zeile);
      summe->SetPosBezugsListe(hier);
      summe->DoAfterUpdate();
    }
  }
  bool FillUpSummen() {
    LinkSummenPositionen();
    Y_SumZubehoerManager summen(PosTab);
    return !Empfangen || summen.RestoreSumZubehoerReferenzen() || YReportError(summen.GetError());
  }
  // A sum stands behind all that it counts: what has joined one that was there before goes in front of it.
  void OrderNeuePositionen() {
    if (!PosTab || NeuePositionen.IsEmpty()) return;
    std::set<int> dahinter;
    int erste = 0;
    for (int i = PosTab->Anzahl() - 1; i >= 0; --i) {
      const IPositionEntry& summe = *PosTab->pElement(i);
      Y_Kid_Array bezug;
      if (NeuePositionen.Contains(summe.GetKid()) || !summe.GetPosBezugsListe(bezug)) continue;
      for (const Y_ID& kid : bezug) {
        Y_ListPos pos;
        const IPositionEntry* const position = PosTab->pFindPosition(kid, pos);
        if (!position || pos <= Y_ListPos(i) || !NeuePositionen.Contains(position->GetKid())) continue;
        dahinter.insert(pos.GetIndex());
        erste = i;
      }
    }
    Y_ObjArray<Y_ListPos> positionen;
    for (const int index : dahinter) positionen.AddTail(Y_ListPos(index));
    if (!dahinter.empty()) PosTab->MoveElementsTo(positionen, Y_ListPos(erste));
  }
  bool UpdateTabellen() {
    RemoveZeilen();
    const bool ok = FillUpSummen();
    OrderNeuePositionen();
    AbzPause.reset();
    PosPause.reset();
    if (!Geaendert || !PosTab || PosTab->IsStaticModeSet(Y_PosTab::OhneBelegUpdate)) return ok;
    return PosTab->AktualisiereAlles() && ok;
  }

  IBeleg& Beleg;
  const Y_ID Von;  // the document that gives
  Y_AbzTab* const AbzTab;
  Y_PosTab* const PosTab;
  std::optional<Y_AbzTab::Sammelaenderung> AbzPause;
  std::optional<Y_PosTabModeScope> PosPause;
  Verzeichnisse Verzeichnis;
  std::vector<Y_ID> Entfernte;  // they stay in the table until the run ends, but are no longer found
  Y_Kid_Set Verborgene;
  std::vector<Y_ID> NeueSummen;
  std::map<Y_ID, Y_ID> Kopien;  // under other ids than what they were made of
  Y_Kid_Set NeuePositionen, Abgebende;
  bool Geaendert = false, Empfangen = false, Geklammert = false;
};

Y_UebernahmeLauf::Y_UebernahmeLauf(IBeleg& von, IBeleg& nach, Richtung richtung)
    : m_von(von), m_nach(nach), m_richtung(richtung) {
  Bracket(Von(von));
  Von(nach);
}

Y_UebernahmeLauf::~Y_UebernahmeLauf() {
  Y_BelegListe ignored;
  Finish(ignored);
}

bool Y_UebernahmeLauf::Finish(Y_BelegListe& weitere) {
  bool ok = true;
  if (!m_teilnehmer.empty() && m_richtung == Richtung::Vor) CompleteSummen();
  for (; !m_teilnehmer.empty(); m_teilnehmer.pop_front()) {
    Teilnehmer& teilnehmer = m_teilnehmer.front();
    IBeleg& beleg = teilnehmer.Beleg;
    if (!teilnehmer.UpdateTabellen() && &beleg == &m_nach) ok = false;  // of the others it is only reported
    // An order does not change when its windows are bought. Who has handed back all may share no totals any more.
    const bool geaendert = teilnehmer.Geaendert || beleg.IsLeistungsVerzeichnis() ||
                           (teilnehmer.Geklammert && m_richtung == Richtung::Zurueck);
    if (Y_VkVorgang* const vorgang = beleg.GetVorgang(); vorgang && geaendert) vorgang->MarkGeaendert(beleg);
    if (!teilnehmer.Geklammert) continue;
    if (m_richtung == Richtung::Vor) beleg.EndPositionsUebernahme();
    else beleg.EndPositionsReUebernahme();
    if (&beleg != &m_von) weitere.AddIfNew(&beleg);
  }
  return ok;
}

// What is billed comes from the order behind a delivery, and perhaps from the main order behind that.
std::vector<Y_PosHerkunft> Y_UebernahmeLauf::GetHerkuenfte(const Y_StatusZeile& vorlage) {
  std::vector herkuenfte{vorlage.AlsHerkunft()};
  Y_StatusZeile zeile = vorlage;
  while (zeile && herkuenfte.size() <= m_teilnehmer.size()) {  // a damaged record may name itself
    herkuenfte.push_back(zeile.GetHerkunft());
    zeile = FindTeilnehmende(zeile.GetHerkunft());
  }
  return herkuenfte;
}

// A summed position is ordered once and billed once, with all that its document needs by then. What that gets later,
// nobody has, and what it loses, stays billed. A later invoice of a chain shows what an earlier one billed.
Y_LStringW Y_UebernahmeLauf::FindHinweisZurSumme(const Y_StatusZeile& vorlage) {
  using Art = Y_AtVKBelegArt;
  std::vector<Art> arten;
  if (m_nach.IsAuftrag() && !YIsUeberHauptAuftragBerechnet(m_nach)) arten = {Art::Auftrag()};
  if (m_von.IsAngebot() && (m_nach.IsAuftrag() || m_nach.IsHauptAuftrag()))
    arten = {Art::Auftrag(), Art::HauptAuftrag()};
  if (m_nach.GetBelegArt().IsValidRechnung()) arten = {Art::Rechnung(), Art::TeilRechnung(), Art::SchlussRechnung()};
  if (m_nach.IsVertrag()) arten = {Art::Vertrag()};
  const IPositionEntry& summe = *vorlage.Position;
  const auto offene = [&](const IPositionEntry& position) {
    return (m_nach.IsVertrag() ? position.GetAnVertragUebergebbareStk() : position.GetUebergebbareStk()).Anzahl();
  };
  if (arten.empty() || !m_von.GetVorgang()) return {};
  const double bedarf = YGetBedarf(summe, offene);  // of all that has gone on by now
  std::vector<double> vergebene;
  for (const Y_PosHerkunft& herkunft : GetHerkuenfte(vorlage))
    for (const Art& art : arten)
      for (IBeleg* beleg : YGetBelege(*m_von.GetVorgang(), art, herkunft.BelegId))
        for (const Y_StatusZeile& zeile : FindUebernommene(*beleg, herkunft))
          if (zeile.Position && zeile.Position->GetStueck() > 0)
            vergebene.push_back(zeile.Position->GetMenge().GetValue());
  if (vergebene.empty()) return {};
  const auto [wenigste, meiste] = std::ranges::minmax(vergebene);
  const auto istMehr = [](double eine, double andere) { return eine > andere && !AreDoublesEqual(eine, andere); };
  if (istMehr(bedarf, meiste)) return L"ERF_HINT_ANTEIL_AN_SUMMENPOSITION";
  // An order may have grown by itself since, and a sum counts what others have, too, where its origin takes part.
  const bool wirdBerechnet = m_nach.GetBelegArt().IsValidRechnung() || m_nach.IsVertrag();
  if (!wirdBerechnet || FindTeilnehmende(vorlage.GetHerkunft())) return {};
  if (istMehr(wenigste, YGetBedarf(summe))) return L"ERF_HINT_SUMMENPOSITION_KLEINER";
  return {};
}

// Where it has arrived, it counts what comes later, too.
void Y_UebernahmeLauf::CompleteSummen() {
  Teilnehmer& ziel = Von(m_nach);
  if (!ziel.PosTab) return;
  ziel.LinkSummenPositionen();
  for (const Teilnehmer& quelle : m_teilnehmer) {
    if (quelle.Abgebende.IsEmpty()) continue;
    for (IPositionEntry* vorlage : *quelle.PosTab) {
      Y_Kid_Array dort, hier;
      const auto hatAbgegeben = [&](const Y_ID& kid) { return quelle.Abgebende.Contains(kid); };
      if (!vorlage->IsSumPosTabEntry() || !vorlage->GetPosBezugsListe(dort) || std::ranges::none_of(dort, hatAbgegeben))
        continue;
      const Y_StatusZeile zeile{&quelle.Beleg, vorlage};
      Y_SumPosTabEntry* summe = nullptr;
      for (const Y_PosHerkunft& herkunft : GetHerkuenfte(zeile))
        for (const Y_StatusZeile& empfangene : FindUebernommene(m_nach, herkunft))
          if (!summe) summe = dynamic_cast<Y_SumPosTabEntry*>(empfangene.Position);
      if (summe) {
        summe->GetPosBezugsListe(hier);
        for (const Y_ID& kid : dort)
          for (const Y_StatusZeile& position : FindUebernommene(m_nach, {kid, quelle.Beleg.GetKid(), {}}))
            if (ziel.NeuePositionen.Contains(position.GetKid())) hier.AddIfNew(position.GetKid());
        summe->SetPosBezugsListe(hier);
        summe->DoAfterUpdate();
      }
      if (summe && summe->GetStueck() > 0) continue;
      if (const Y_LStringW hinweis = FindHinweisZurSumme(zeile); !hinweis.IsEmpty())
        YGetActiveErrorHandler().HandleHint(hinweis, {Y_LumoHelper::GetPosTabEntryIdentification(vorlage)});
    }
  }
}

auto Y_UebernahmeLauf::Von(IBeleg& beleg) -> Teilnehmer& {
  for (Teilnehmer& teilnehmer : m_teilnehmer)
    if (&teilnehmer.Beleg == &beleg) return teilnehmer;
  return m_teilnehmer.emplace_back(beleg, m_von.GetKid());
}

// The receiver renews its data itself, when it hears of the success.
auto Y_UebernahmeLauf::Modify(IBeleg& beleg) -> Teilnehmer& {
  Teilnehmer& teilnehmer = Von(beleg);
  teilnehmer.Geaendert = true;
  if (&beleg != &m_nach) Bracket(teilnehmer);
  return teilnehmer;
}

void Y_UebernahmeLauf::Bracket(Teilnehmer& teilnehmer) const {
  if (std::exchange(teilnehmer.Geklammert, true)) return;
  if (m_richtung == Richtung::Vor) teilnehmer.Beleg.BeginPositionsUebernahme();
  else teilnehmer.Beleg.BeginPositionsReUebernahme();
}

Y_AbzTab* Y_UebernahmeLauf::GetAbzTab(IBeleg& beleg) { return Von(beleg).AbzTab; }

Y_StatusZeile Y_UebernahmeLauf::Find(IBeleg& beleg, const Y_ID& kid) {
  const Teilnehmer& teilnehmer = Von(beleg);
  if (teilnehmer.Verborgene.Contains(kid)) return {};
  return {&beleg, teilnehmer.PosTab ? teilnehmer.PosTab->pFindPosition(kid) : nullptr,
          teilnehmer.AbzTab ? teilnehmer.AbzTab->pFindKey(kid) : nullptr};
}

Y_StatusZeile Y_UebernahmeLauf::FindTeilnehmende(const Y_PosHerkunft& herkunft) {
  for (Teilnehmer& teilnehmer : m_teilnehmer)
    if (teilnehmer.Beleg.GetKid() == herkunft.BelegId) return Find(teilnehmer.Beleg, herkunft.PosId);
  return {};
}

std::vector<Y_StatusZeile> Y_UebernahmeLauf::FindUebernommene(IBeleg& beleg, const Y_PosHerkunft& herkunft) {
  std::vector<Y_StatusZeile> zeilen;
  for (const Y_ID& kid : Von(beleg).GetUebernommene(herkunft.PosId))
    if (const Y_StatusZeile zeile = Find(beleg, kid); zeile && zeile.ComesFrom(herkunft)) zeilen.push_back(zeile);
  return zeilen;
}

bool Y_UebernahmeLauf::Holds(IBeleg& beleg, const Y_ID& kid) { return Von(beleg).GetKids().Contains(kid); }

void Y_UebernahmeLauf::NoteKopie(IBeleg& beleg, const Y_ID& vorlage, const Y_ID& kopie) {
  Von(beleg).Kopien[vorlage] = kopie;
}

IPositionEntry* Y_UebernahmeLauf::FindAusLv(IBeleg& beleg, const Y_ID& lvPos) { return Von(beleg).FindAusLv(lvPos); }

bool Y_UebernahmeLauf::Put(const Y_StatusZeile& zeile, std::unique_ptr<Y_PositionsStatus> status) {
  if (!status) return false;  // it was refused, which is reported
  Modify(*zeile.Beleg).RememberHerkunft(zeile.GetKid(), status.get());
  const bool neu =
      zeile.Position ? zeile.Position->SetState(std::move(status)) : zeile.Abzug->SetState(std::move(status));
  return neu && Update(zeile);
}

bool Y_UebernahmeLauf::Update(const Y_StatusZeile& zeile) {
  const Teilnehmer& teilnehmer = Modify(*zeile.Beleg);
  Y_ListPos pos;
  if (zeile.Position) {
    teilnehmer.PosTab->pFindPosition(zeile.GetKid(), pos);
    return teilnehmer.PosTab->UpdateAt(pos, zeile.Position);
  }
  teilnehmer.AbzTab->pFindKey(zeile.GetKid(), pos);
  teilnehmer.AbzTab->UpdateEntry(pos, zeile.Abzug);
  return true;
}

void Y_UebernahmeLauf::Give(const Y_StatusZeile& zeile, std::unique_ptr<Y_PositionsStatus> status, bool stuecke) {
  Put(zeile, std::move(status));
  if (stuecke && zeile.Position) Von(*zeile.Beleg).Abgebende.Add(zeile.GetKid());
}

bool Y_UebernahmeLauf::Leave(const Y_StatusZeile& zeile, std::unique_ptr<Y_PositionsStatus> rest) {
  if (rest->GetStueckZahl() > 0) return Put(zeile, std::move(rest));
  Teilnehmer& teilnehmer = Modify(*zeile.Beleg);
  teilnehmer.Entfernte.push_back(zeile.GetKid());
  teilnehmer.Verborgene.Add(zeile.GetKid());
  return true;
}

bool Y_UebernahmeLauf::TakeOver(IBeleg& beleg, std::unique_ptr<IPositionEntry> position) {
  Teilnehmer& teilnehmer = Modify(beleg);
  if (!position || !teilnehmer.PosTab) return false;
  const bool neu = teilnehmer.Remember(position->GetKid(), position->GetPosState());
  teilnehmer.RememberLvPosition(*position);
  teilnehmer.Empfangen = true;
  if (position->IsSumPosTabEntry()) teilnehmer.NeueSummen.push_back(position->GetKid());
  if (!neu) return teilnehmer.PosTab->UebernehmePosition(std::move(position));
  teilnehmer.NeuePositionen.Add(position->GetKid());
  if (teilnehmer.PosTab->TakeNeuePosition(std::move(position))) return true;
  teilnehmer.Verzeichnis = {};  // it did not stay
  return false;
}

bool Y_UebernahmeLauf::TakeOver(IBeleg& beleg, std::unique_ptr<IAbzTabEntry> zeile) {
  Teilnehmer& teilnehmer = Modify(beleg);
  if (!zeile || !teilnehmer.AbzTab) return false;
  return teilnehmer.Remember(zeile->GetKid(), zeile->GetPosState())
             ? teilnehmer.AbzTab->AppendEntry(std::move(zeile))
             : teilnehmer.AbzTab->UebernehmeEntry(std::move(zeile));
}

// ---- The way of the pieces

bool Y_StueckWeg::Give(const Y_StatusZeile& zeile, Y_Uebergabe an, bool nurWeitergegebene) {
  const Y_PositionsStatus* status = zeile.GetStatus();
  if (!status) return false;
  if (!m_abgaben.empty()) {
    Y_StkUebDataListe eigene;
    status->GetSpezielleVorgaengerStkFrom(eigene, m_auftrag.Stuecke, m_abgaben.back().second.get());
    // Else they would count as billed, and stand in no invoice.
    if (eigene.Anzahl() != m_auftrag.Stuecke.Anzahl()) return YReportError(L"ERR_LUMO_STUECK_OHNE_VORGAENGER");
    m_auftrag = Y_PosUebData(m_auftrag.PosId, std::move(eigene));
  }
  if (!Y_PositionsStatusManager::IsUebergebbarIn(an, status, m_auftrag)) return false;
  auto neu = Y_PositionsStatusManager::CreateStateForSrcAfterUebergabe(an, status, m_auftrag, nurWeitergegebene);
  if (!neu) return false;
  m_abgaben.emplace_back(zeile, std::move(neu));
  return true;
}

// A position whose hook fails has its new status all the same, and so the pieces must arrive.
void Y_StueckWeg::Book(Y_UebernahmeLauf& lauf) {
  for (auto& [zeile, status] : std::exchange(m_abgaben, {}))
    lauf.Give(zeile, std::move(status), !m_auftrag.Stuecke.IsEmpty());
}
