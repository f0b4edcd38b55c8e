// Random takeovers, hand-backs, splits, merges, discards and deleted documents, many of which must be refused.
#include <random>

#include "lumo/status/YPositionsStatusManager.h"
#include "support/TestUebernahme.h"

namespace {

class ZufallsWeg : public TestUebernahme, public testing::WithParamInterface<int> {
 public:
  using Belege = std::vector<IBeleg*>;
  int Below(std::size_t limit) { return int(m_random() % limit); }
  template <class T>
  T* Any(const std::vector<T*>& alle) {
    return alle.empty() ? nullptr : alle[Below(alle.size())];
  }
  Belege Alle(bool (IBeleg::*art)() const = nullptr) {
    Belege belege;
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (!art || (beleg->*art)()) belege.push_back(beleg);
    return belege;
  }
  static std::vector<IPositionEntry*> Positionen(const Belege& belege) {
    std::vector<IPositionEntry*> positionen;
    for (IBeleg* beleg : belege)
      for (IPositionEntry* position : *beleg->GetPositionsDaten()) positionen.push_back(position);
    return positionen;
  }
  Y_StkUebDataListe Einige(const Y_StkUebDataListe& stuecke) {
    Y_StkUebDataListe einige;
    for (const Y_PosStkUebData& stueck : stuecke)
      if (einige.IsEmpty() || Below(2)) einige.push_back(stueck);
    return einige;
  }

  bool Uebernimm() {
    using P = IPositionEntry;
    const struct {
      bool (IBeleg::*von)() const, (IBeleg::*nach)() const;
      Y_LStringW klasse;
      Stuecke offene;
    } wege[] = {{&IBeleg::IsAngebot, &IBeleg::IsAuftrag, L"Y_Auftrag", &P::GetUebergebbareStk},
                {&IBeleg::IsAuftrag, &IBeleg::IsBetriebsAuftrag, L"Y_BetriebsAuftrag", &P::GetAnBAUebergebbareStk},
                {&IBeleg::IsAuftrag, &IBeleg::IsLieferschein, L"Y_Lieferschein", &P::GetLieferbareStk},
                {&IBeleg::IsAuftrag, &IBeleg::IsRechnung, L"Y_Rechnung", &P::GetUebergebbareStk},
                {&IBeleg::IsLieferschein, &IBeleg::IsRechnung, L"Y_Rechnung", &P::GetUebergebbareStk},
                {&IBeleg::IsRechnung, &IBeleg::IsGutschrift, L"Y_Gutschrift", &P::GetGutschreibbareStk}};
    const auto& weg = wege[Below(std::size(wege))];
    P* position = Any(Positionen(Alle(weg.von)));
    if (!position) return false;
    // Now and then whatever their state
    const Y_StkUebDataListe stuecke =
        Einige(Below(4) ? (position->*weg.offene)() : position->GetAnTransferBelegUebergebbareStk());
    if (stuecke.IsEmpty()) return false;
    IBeleg* ziel = Below(4) ? Any(Alle(weg.nach)) : nullptr;
    return Versuche(ziel ? *ziel : Neu(weg.klasse), *position, stuecke);
  }
  bool GibZurueck() {
    IPositionEntry* position = Any(Positionen(Alle()));
    IBeleg* vorgaenger = vorgang->GetBeleg(position->GetVorgaengerBelegId());
    Y_BelegListe geaendert;
    return vorgaenger &&
           position->GetBeleg()->ReUebergebeEinzelPositionAnVorgBeleg(vorgaenger, Y_ID(position->GetKid()), geaendert);
  }
  bool TeileEine() {
    IPositionEntry* position = Any(Positionen(Alle()));
    return position->GetStueck() > 1 && Teile(*position, 1 + Below(position->GetStueck() - 1));
  }
  bool Vereine() {  // as a measurement does, between the parts of a split position
    using Manager = Y_PositionsStatusManager;
    IBeleg* beleg = Any(Alle());
    IPositionEntry *von = Any(Positionen({beleg})), *nach = nullptr;
    for (IPositionEntry* andere : Positionen({beleg}))
      if (andere != von && andere->GetVorgaengerPosId() == von->GetVorgaengerPosId() &&
          andere->GetVorgaengerBelegId() == von->GetVorgaengerBelegId())
        nach = andere;
    Y_StkUebDataListe freie;
    if (nach) von->GetPosState()->GetSplittbareStk(freie);
    Y_Kid_Array kids;
    for (const Y_PosStkUebData& stueck : Einige(freie)) kids.AddTail(stueck.Kid);
    if (kids.IsEmpty()) return false;

    Y_PosTab& table = *beleg->GetPositionsDaten();
    const auto setze = [&](IPositionEntry& position, Manager::Neu status) {
      Y_ListPos pos;
      table.pFindPosition(position.GetKid(), pos);
      if (status->GetStueckZahl() == 0) return table.RemoveAt(pos);
      return position.SetState(std::move(status)) && table.UpdateAt(pos, &position);
    };
    return setze(*nach, Manager::CreateStateForMerge(nach->GetPosState(), von->GetPosState(), kids)) &&
           setze(*von, Manager::CreateStateForSrcAfterSplit(von->GetPosState(), kids)) && beleg->AktualisiereAlles();
  }
  bool Verwirf() {
    IPositionEntry* position = Any(Positionen(Alle(&IBeleg::IsAngebot)));
    IBeleg* auftrag = Any(Alle(&IBeleg::IsAuftrag));
    if (!auftrag || !position->GetPosState()->IsVerwerfbar()) return false;
    Y_PosUebDataListe auftraege = Nur(position->GetKid(), {});
    auftraege.pElement(0)->Verworfene = position->GetVerwerfbareStk().First(1);
    Y_BelegListe geaendert;
    return auftrag->UebernehmePositionenAusBeleg(position->GetBeleg(), geaendert, auftraege);
  }
  bool Loesche() {  // what can be is handed back; a document that is empty then goes
    IBeleg* beleg = Any(Alle());
    if (beleg->IsAngebot()) return false;
    for (const Y_ID& kid : Y_Kid_Set(beleg->GetVorgaengerBelegIds()))
      if (Y_BelegListe geaendert; IBeleg* vorgaenger = vorgang->GetBeleg(kid))
        beleg->ReUebergebeAllePositionenAnVorgBeleg(vorgaenger, geaendert);
    if (beleg->GetPositionsDaten()->Anzahl() == 0) vorgang->DeleteBeleg(Y_ID(beleg->GetKid()));
    return true;
  }

  std::vector<Y_LStringW> Zustand() {
    std::vector<Y_LStringW> zustand;
    for (const IPositionEntry* position : Positionen(Alle()))
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetIterator())
        zustand.push_back(Y_PositionsStatus::GetStueckStatusInfoAsString(&stueck));
    return zustand;
  }

  // Every piece that says it went to a kind of document is in one of them, once, and no other is.
  void Pruefe() {
    using S = Y_StueckStatus;
    const struct {
      bool (IBeleg::*von)() const, (IBeleg::*nach)() const;
      bool (S::*marke)() const;
    } wege[] = {{&IBeleg::IsAngebot, &IBeleg::IsAuftrag, &S::IsUebergeben},
                {&IBeleg::IsAuftrag, &IBeleg::IsBetriebsAuftrag, &S::IsAnBAUebergeben},
                {&IBeleg::IsAuftrag, &IBeleg::IsLieferschein, &S::IsGeliefert},
                {&IBeleg::IsAuftrag, &IBeleg::IsRechnung, &S::IsUebergeben},
                {&IBeleg::IsRechnung, &IBeleg::IsGutschrift, &S::IsGutgeschrieben}};
    for (const auto& weg : wege) {
      std::multiset<std::pair<Y_ID, Y_ID>> gegeben, erhalten;  // position and piece
      for (const IPositionEntry* position : Positionen(Alle(weg.von)))
        for (const S& stueck : position->GetPosState()->GetIterator())
          if ((stueck.*weg.marke)()) gegeben.emplace(position->GetKid(), stueck.GetKid());
      for (const IPositionEntry* position : Positionen(Alle(weg.nach)))
        for (const S& stueck : position->GetPosState()->GetIterator())
          erhalten.emplace(position->GetVorgaengerPosId(), stueck.GetVorgKid().ToKid());
      ASSERT_TRUE(gegeben == erhalten) << "way " << &weg - wege << ": " << gegeben.size() << " against "
                                       << erhalten.size();
    }
    std::set<Y_ID> berechnet;  // what a delivery note calls billed is so in its order
    for (const IPositionEntry* position : Positionen(Alle(&IBeleg::IsRechnung)))
      for (const S& stueck : position->GetPosState()->GetIterator()) berechnet.insert(stueck.GetVorgKid().ToKid());
    for (const IPositionEntry* position : Positionen(Alle(&IBeleg::IsLieferschein)))
      for (const S& stueck : position->GetPosState()->GetIterator())
        ASSERT_TRUE(!stueck.IsUebergeben() || berechnet.contains(stueck.GetVorgKid().ToKid()));

    for (const IBeleg* beleg : Alle()) {
      int stueck = 0;
      for (const IPositionEntry* position : *beleg->GetPositionsDaten()) {
        ASSERT_EQ(position->GetStueck(), position->GetPosState()->GetStueckZahl());
        stueck += position->GetStueck();
        for (const S& eines : position->GetPosState()->GetIterator())
          ASSERT_FALSE(eines.IsVerworfen() && eines.IsUebergeben());
      }
      ASSERT_EQ(beleg->GetPosStkZahl(), stueck) << beleg->ClassName().ToUtf8();
      ASSERT_TRUE(!beleg->IsAngebot() || stueck == 24);
      if (!beleg->IsAuftrag() && !beleg->IsRechnung()) continue;
      ASSERT_EQ(beleg->GetBelegNettoSumme(Mandant), Betrag(100) * stueck);
    }
  }

 private:
  std::mt19937 m_random{unsigned(GetParam())};
};

TEST_P(ZufallsWeg, EveryPieceIsCountedOnce) {
  auto& angebot = Neu<Y_Angebot>();
  for (const int stueck : {1, 8, 15}) AddPosition(angebot, stueck, 100);
  const struct {
    const char* name;
    int gewicht;
    bool (ZufallsWeg::*tu)();
  } arten[] = {{"takeover", 12, &ZufallsWeg::Uebernimm}, {"hand-back", 4, &ZufallsWeg::GibZurueck},
               {"split", 3, &ZufallsWeg::TeileEine},     {"merge", 3, &ZufallsWeg::Vereine},
               {"deletion", 1, &ZufallsWeg::Loesche},    {"discard", 1, &ZufallsWeg::Verwirf}};
  std::map<std::string, int> gelungen;
  for (int schritt = 0; schritt < 360; ++schritt) {
    const auto vorher = Zustand();
    const auto* art = arten;
    for (int wahl = Below(24); (wahl -= art->gewicht) >= 0;) ++art;
    SCOPED_TRACE("step " + std::to_string(schritt) + ", " + art->name);
    if ((this->*art->tu)()) ++gelungen[art->name];
    else ASSERT_TRUE(Zustand() == vorher) << GetMeldungen();
    if (schritt % 60 == 59) SpeichereUndLade();
    ASSERT_NO_FATAL_FAILURE(Pruefe()) << GetMeldungen();
    errors.Clear();
  }
  for (const auto& art : arten) EXPECT_GT(gelungen[art.name], 0) << art.name;
}
INSTANTIATE_TEST_SUITE_P(Seeds, ZufallsWeg, testing::Range(1, 7));

}  // namespace
