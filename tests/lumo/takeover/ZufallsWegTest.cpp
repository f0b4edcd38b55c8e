// Random takeovers, hand-backs, separations, splits, merges, discards, changed counts and deleted documents, many of
// which must be refused. Orders come from a quote or a main order, and are billed by invoices, by partial invoices, or
// by down payments on their positions, as the seed has it.

#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "platform/screen/YResource.h"
#include "support/TestUebernahme.h"
#include "support/Walk.h"

namespace {

// Each action picks at random what it works on and returns whether it did something. After false,
// the test demands that no piece has changed. Pruefe then checks all documents against the pieces'
// own records. The actions are public because the test takes their addresses through this class
// from a derived one.
class ZufallsWeg : public Walk<TestUebernahme> {
 public:
  using Belege = std::vector<IBeleg*>;
  // Null stands for nothing to choose from; callers check it wherever the list can be empty.
  template <class T>
  T* Any(const std::vector<T*>& alle) {
    return alle.empty() ? nullptr : Eines(alle);
  }
  Belege Alle(bool (IBeleg::*art)() const = nullptr) {
    Belege belege;
    for (IBeleg* beleg : vorgang->GetBelegIterator())
      if (!art || (beleg->*art)()) belege.push_back(beleg);
    return belege;
  }
  // Down payments are left out, since StueckeIn reads their pieces from another table than the
  // position table.
  static std::vector<IPositionEntry*> Positionen(const Belege& belege) {
    std::vector<IPositionEntry*> positionen;
    for (IBeleg* beleg : belege)
      if (!beleg->IsAbschlagsZahlung())
        for (IPositionEntry* position : *beleg->GetPositionsDaten()) positionen.push_back(position);
    return positionen;
  }
  // The first piece is taken without a draw and each further one by chance, so the result is empty
  // only if the input is.
  Y_StkUebDataListe Einige(const Y_StkUebDataListe& stuecke) {
    Y_StkUebDataListe einige;
    for (const Y_PosStkUebData& stueck : stuecke)
      if (einige.IsEmpty() || Bis(2)) einige.push_back(stueck);
    return einige;
  }

  // Draws a way from one kind of document to another, a position of the first kind and some of its
  // open pieces, then a target. One time in four the pieces are taken whatever their state, and
  // the takeover may then be refused. It returns false early if there is no such position or
  // piece.
  bool Uebernimm() {
    using P = IPositionEntry;
    const struct {
      bool (IBeleg::*von)() const, (IBeleg::*nach)() const;
      Y_LStringW klasse;
      Stuecke offene;
    } wege[] = {{&IBeleg::IsAngebot, &IBeleg::IsAuftrag, L"Y_Auftrag", &P::GetUebergebbareStk},
                {&IBeleg::IsHauptAuftrag, &IBeleg::IsAuftrag, L"Y_Auftrag", &P::GetAnAuftragAusHAUebergebbareStk},
                {&IBeleg::IsHauptAuftrag, &IBeleg::IsRechnung, L"Y_Rechnung", &P::GetAnRechnungAusHAUebergebbareStk},
                {&IBeleg::IsAuftrag, &IBeleg::IsBetriebsAuftrag, L"Y_BetriebsAuftrag", &P::GetAnBAUebergebbareStk},
                {&IBeleg::IsAuftrag, &IBeleg::IsVertrag, L"Y_Vertrag", &P::GetAnVertragUebergebbareStk},
                {&IBeleg::IsAuftrag, &IBeleg::IsLieferschein, L"Y_Lieferschein", &P::GetLieferbareStk},
                {&IBeleg::IsAuftrag, &IBeleg::IsRechnung, L"Y_Rechnung", &P::GetUebergebbareStk},
                {&IBeleg::IsLieferschein, &IBeleg::IsRechnung, L"Y_Rechnung", &P::GetUebergebbareStk},
                {m_letzteRechnung, &IBeleg::IsGutschrift, L"Y_Gutschrift", &P::GetGutschreibbareStk}};
    const auto& weg = wege[Bis(std::size(wege))];
    P* position = Any(Positionen(Alle(weg.von)));
    if (!position) return false;
    // Now and then whatever their state
    const Y_StkUebDataListe stuecke =
        Einige(Bis(4) ? (position->*weg.offene)() : position->GetAnTransferBelegUebergebbareStk());
    if (stuecke.IsEmpty()) return false;
    // In a chain, invoices cannot be picked freely: the target has to be the last link for the
    // order concerned. A delivery note is therefore traced to its order first, which is null if
    // that one was deleted.
    if (weg.nach == &IBeleg::IsRechnung && m_art != Rechnungen) {
      IBeleg* auftrag = m_mitHauptAuftrag ? vorgang->GetHauptAuftrag() : position->GetBeleg();
      if (auftrag->IsLieferschein()) auftrag = vorgang->GetBeleg(position->GetVorgaengerBelegId());
      if (!m_mitHauptAuftrag && !Bis(4)) auftrag = Any(Alle(&IBeleg::IsAuftrag));  // the chain of a twin bills it
      return auftrag && Versuche(LetztesGlied(*auftrag), *position, stuecke);
    }
    // Three times in four an existing document is extended; a new one is made otherwise, or if
    // there is none of the kind yet.
    IBeleg* ziel = Bis(4) ? Any(Alle(weg.nach)) : nullptr;
    return Versuche(ziel ? *ziel : Neu(weg.klasse), *position, stuecke);
  }
  // A final invoice, once there, is the answer. With a chain begun, half the draws give its last
  // link, a quarter a new final invoice and a quarter another new link. Without one the first link
  // is made, so a final invoice comes only after an earlier link.
  IBeleg& LetztesGlied(IBeleg& auftrag) {  // now and then a new one, which has yet to take over from the one before
    using Manager = Y_VorgangManager;
    Y_ID kid;
    if (Manager::ErmittleLetzteSchlussRechnung(vorgang, auftrag.GetKid(), kid)) return GetBeleg(kid);
    const bool begonnen = Manager::ErmittleLetzteTeilRechnung(vorgang, auftrag.GetKid(), kid) ||
                          Manager::ErmittleLetzteAbschlagsZahlung(vorgang, auftrag.GetKid(), kid);
    if (begonnen && Bis(2)) return GetBeleg(kid);
    if (begonnen && Bis(2)) return Neu<Y_SchlussRechnung>(&auftrag);
    if (m_art == TeilRechnungen) return Neu<Y_TeilRechnung>(&auftrag);
    auto& abschlag = Neu<Y_AbschlagsZahlung>(&auftrag);
    abschlag.SetPosMode(true);
    return abschlag;
  }
  // Null unless both the document and its predecessor are links of a chain; a dynamic_cast of null
  // gives null, so a missing predecessor needs no check of its own.
  IBeleg* VorigesGlied(IBeleg& beleg) {
    IBeleg* voriger = dynamic_cast<Y_KettenBeleg*>(&beleg) ? beleg.GetVorgaengerBeleg() : nullptr;
    return dynamic_cast<Y_KettenBeleg*>(voriger);
  }
  bool Verkette() {
    Belege glieder = Alle();
    std::erase_if(glieder, [&](IBeleg* beleg) { return !VorigesGlied(*beleg); });
    IBeleg* glied = Any(glieder);
    Y_BelegListe geaendert;
    if (!glied) return false;
    // Two draws in three take over everything from the previous link, the third hands everything
    // back. Once pieces have been lost with a deleted document, a refusal counts as done, because
    // part of the pieces may have moved and the state need not be the old one.
    if (Bis(3))  // what comes from an order that was deleted is refused, and the rest moves
      return glied->UebernehmeAllePositionenAusVorgBeleg(VorigesGlied(*glied), geaendert, {}) || !m_geloeschte.empty();
    return glied->ReUebergebeAllePositionenAnVorgBeleg(VorigesGlied(*glied), geaendert);
  }
  bool GibZurueck() {
    // There is a piece to choose at any time, since Loesche spares the first document and
    // AendereStueckzahl goes no lower than one.
    const std::vector<Stueck> stuecke = AlleStuecke();
    const Stueck& eines = stuecke[Bis(stuecke.size())];
    IBeleg& beleg = GetBeleg(eines.beleg);
    IBeleg* vorgaenger = vorgang->GetBeleg(eines.herkunft.BelegId);
    // In half the cases a chain link hands back to the link before it instead of the document the
    // piece names as its origin.
    if (VorigesGlied(beleg) && Bis(2)) vorgaenger = VorigesGlied(beleg);
    Y_BelegListe geaendert;
    return vorgaenger && beleg.ReUebergebeEinzelPositionAnVorgBeleg(vorgaenger, eines.zeile, geaendert);
  }
  bool Trenne() {  // the invoice keeps all its pieces, and those of this predecessor become its own
    IBeleg* rechnung = Any(Alle(m_letzteRechnung));
    Belege vorgaenger = rechnung ? Alle() : Belege();
    // Without an invoice the list is empty, so the lambda does not run and rechnung is not
    // dereferenced.
    std::erase_if(vorgaenger,
                  [&](IBeleg* beleg) { return !rechnung->GetVorgaengerBelegIds().Contains(beleg->GetKid()); });
    IBeleg* von = Any(vorgaenger);
    if (!von) return false;
    // Both lists are taken before the separation, because afterwards the pieces no longer say
    // which predecessor they came from.
    const std::vector<Stueck> vorher = StueckeIn(*rechnung), dort = StueckeIn(*von);
    Y_BelegListe geaendert;
    const bool getrennt = rechnung->TrenneAllePositionenVomVorgaenger(von, geaendert, false, false);
    EXPECT_TRUE(getrennt) << von->ClassName().ToUtf8() << GetMeldungen();
    EXPECT_EQ(StueckeIn(*rechnung).size(), vorher.size());
    for (const Stueck& stueck : vorher)
      for (const Stueck& quelle : dort)
        if (stueck.status.GetVorgKid() == X_Id(quelle.status.GetKid())) m_eigene.Add(stueck.status.GetKid());
    return getrennt;
  }
  bool AendereStueckzahl() {  // what is added belongs to the document itself
    IPositionEntry* position = Any(Positionen(Alle()));
    IBeleg& beleg = *position->GetBeleg();
    const std::vector<Stueck> vorher = StueckeIn(beleg);
    // The draw changes the count by -2 to 2 and stops at one: a single piece less two stays 1,
    // which the comparison below reports as nothing done.
    const int stueck = std::max(1, position->GetStueck() + Bis(5) - 2);
    Y_PosTab& table = *beleg.GetPositionsDaten();
    auto kopie = position->CreateCopy(&table);  // as an editor does
    kopie->SetStueck(stueck);
    if (kopie->GetStueck() == position->GetStueck()) return false;
    Y_ListPos pos;
    table.pFindPosition(position->GetKid(), pos);
    if (!table.UpdateAt(pos, std::move(kopie)) || !beleg.AktualisiereAlles()) return false;
    // The ids of added pieces are not known beforehand, so they are found as those missing from
    // the earlier list. Pruefe must not look for a predecessor of these.
    for (const Stueck& neu : StueckeIn(beleg))
      if (std::ranges::none_of(vorher, [&](auto& alt) { return alt.status.GetKid() == neu.status.GetKid(); }))
        m_eigene.Add(neu.status.GetKid());
    return true;
  }
  bool TeileEine() {
    IPositionEntry* position = Any(Positionen(Alle()));
    // The count is tested first, as there is nothing to draw from with one piece. Of 8 pieces, 1
    // to 7 are split off, so both parts keep at least one.
    return position->GetStueck() > 1 && Teile(*position, 1 + Bis(position->GetStueck() - 1));
  }
  bool Vereine() {  // as a measurement does, between the parts of a split position
    using Manager = Y_PositionsStatusManager;
    IBeleg* beleg = Any(Alle());
    // A document without positions gives null for von; the loop below then has nothing to visit,
    // nach stays null, and von is not used.
    IPositionEntry *von = Any(Positionen({beleg})), *nach = nullptr;
    for (IPositionEntry* andere : Positionen({beleg}))
      if (andere != von && andere->GetVorgaengerPosId() == von->GetVorgaengerPosId() &&
          andere->GetVorgaengerBelegId() == von->GetVorgaengerBelegId())
        nach = andere;
    Y_StkUebDataListe freie;
    // Of the source position's pieces, those that may be split off are the ones that may move.
    if (nach) von->GetPosState()->GetSplittbareStk(freie);
    Y_Kid_Array kids;
    for (const Y_PosStkUebData& stueck : Einige(freie)) kids.AddTail(stueck.Kid);
    if (kids.IsEmpty()) return false;

    Y_PosTab& table = *beleg->GetPositionsDaten();
    const auto setze = [&](IPositionEntry& position, Manager::Neu status) {
      Y_ListPos pos;
      table.pFindPosition(position.GetKid(), pos);
      // A row whose last piece has moved away is removed instead of being kept with a count of
      // zero.
      if (status->GetStueckZahl() == 0) return table.RemoveAt(pos);
      return position.SetState(std::move(status)) && table.UpdateAt(pos, &position);
    };
    // The receiving state is built first, while von still has the pieces. With parts of 5 and 3,
    // moving all 3 gives 8 and an empty row that is removed. If the first step fails, the source
    // is left untouched.
    return setze(*nach, Manager::CreateStateForMerge(nach->GetPosState(), von->GetPosState(), kids)) &&
           setze(*von, Manager::CreateStateForSrcAfterSplit(von->GetPosState(), kids)) && beleg->AktualisiereAlles();
  }
  bool Verwirf() {
    IPositionEntry* position = Any(Positionen(Alle(m_mitHauptAuftrag ? &IBeleg::IsHauptAuftrag : &IBeleg::IsAngebot)));
    IBeleg* auftrag = Any(Alle(&IBeleg::IsAuftrag));
    if (!auftrag || !position->GetPosState()->IsVerwerfbar()) return false;
    // The request names the position but no pieces to take over; one piece is entered as discarded
    // instead, so the order itself gains nothing.
    Y_PosUebDataListe auftraege = Nur(position->GetKid(), {});
    auftraege.pElement(0)->Verworfene = position->GetVerwerfbareStk().First(1);
    Y_BelegListe geaendert;
    return auftrag->UebernehmePositionenAusBeleg(position->GetBeleg(), geaendert, auftraege);
  }
  // What a document has goes back with its deletion. What others have taken on stays handed over to it, and so does all
  // that a link of a chain has when others follow.
  bool Loesche() {
    IBeleg* beleg = Any(Alle());
    if (IsAnfang(beleg->GetBelegArt())) return false;
    std::vector<Stueck> rest = StueckeIn(*beleg);
    const bool voll = !Bis(3);
    Y_Kid_Set folgende;
    if (dynamic_cast<Y_KettenBeleg*>(beleg)) beleg->GetUebNachfolgerBelegeIds(folgende);
    // Pieces that can be handed back drop out of the rest, unless the document is a chain link
    // with followers; then all of them stay in it.
    if (folgende.IsEmpty())
      std::erase_if(rest, [](const Stueck& stueck) {
        return stueck.status.IsReUebergebbar() || stueck.status.IsAnTRReUebergebbar();
      });
    // Two times in three, a document that would leave pieces behind is spared.
    if (!voll && !rest.empty()) return true;
    // The remaining pieces are kept as copies, because Pruefe still needs them as the source of
    // those that other documents took over.
    m_geloeschte.insert(m_geloeschte.end(), rest.begin(), rest.end());
    return vorgang->DeleteBeleg(Y_ID(beleg->GetKid()));
  }

  // One text per piece with its id, its predecessor, its status and the sum of its document.
  // Comparing two such lists shows whether a refused action left anything changed.
  std::vector<Y_LStringW> Zustand() {
    std::vector<Y_LStringW> zustand;
    for (const Stueck& stueck : AlleStuecke())
      zustand.push_back(stueck.status.GetKid().ToString() + L" " + stueck.status.GetVorgKid().ToString() + L" " +
                        Y_PositionsStatus::GetStueckStatusInfoAsString(&stueck.status) +
                        GetBeleg(stueck.beleg).GetBelegSumme(Mandant).ToString());
    return zustand;
  }

  // Every piece that says it went to a kind of document is in one of them, once, and no other is.
  void Pruefe() {
    const std::vector<Stueck> vorhandene = AlleStuecke();
    std::vector<Stueck> alle = m_geloeschte;
    alle.insert(alle.end(), vorhandene.begin(), vorhandene.end());
    // The pointers refer into alle, which must not grow after this. Emplace fails on a second
    // piece with the same id.
    std::map<Y_ID, const Stueck*> nachKid;
    for (const Stueck& stueck : alle) ASSERT_TRUE(nachKid.emplace(stueck.status.GetKid(), &stueck).second);

    enum { Gefertigt, Geliefert, Gutgeschrieben, Uebergeben, Abgerechnet, ImVertrag };
    using Marken = std::array<int, 6>;
    // For each source piece, counts how many pieces in each kind of document name it as
    // predecessor. An entry that is first touched by the index operator starts with all counts at
    // zero.
    std::map<Y_ID, Marken> erhalten;
    // An unknown predecessor yields null through the map's index operator; the assertion below
    // catches it.
    const auto vorgaenger = [&](const Stueck& stueck) { return nachKid[stueck.status.GetVorgKid().ToKid()]; };
    for (const Stueck& stueck : alle) {
      const bool eigenes = IsAnfang(stueck.art) || m_eigene.Contains(stueck.status.GetKid());
      ASSERT_EQ(stueck.status.IsAusVorgUebernommen(), !eigenes) << stueck.art.GetT().ToUtf8();
      if (eigenes) continue;
      // What a deleted delivery note had brought is delivered again, or goes back from its order.
      if (stueck.art.IstLieferschein() && !vorgang->GetBeleg(stueck.beleg)) continue;
      const Stueck* quelle = vorgaenger(stueck);
      ASSERT_TRUE(quelle) << "from nowhere in " << stueck.art.GetT().ToUtf8();
      // The kinds are tested in turn, and what is left depends on the source: an invoice piece
      // straight from a main order counts as Abgerechnet, an order piece from it as Uebergeben.
      ++erhalten[quelle->status.GetKid()][stueck.art.IstBetriebsAuftrag()                             ? Gefertigt
                                          : stueck.art.IstLieferschein()                              ? Geliefert
                                          : stueck.art.IstVertrag()                                   ? ImVertrag
                                          : stueck.art.IstGutschrift()                                ? Gutgeschrieben
                                          : quelle->art.IstHauptAuftrag() && !stueck.art.IstAuftrag() ? Abgerechnet
                                                                                                      : Uebergeben];
      if (stueck.status.IsAusTRKopiert()) continue;
      ASSERT_EQ(quelle->zeile, stueck.herkunft.PosId);
      ASSERT_EQ(quelle->beleg, stueck.herkunft.BelegId);
    }
    for (const Stueck& stueck : vorhandene) {
      const Y_StueckStatus& status = stueck.status;
      // This is a copy, so what is added below for a billed piece does not spill into the counts
      // of others.
      Marken marken = erhalten[status.GetKid()];
      ASSERT_FALSE(status.IsVerworfen() && marken != Marken());
      // What a document calls billed that only stands in between is so in the one that the invoice names.
      const auto behind = [&](const Stueck& piece) {
        return piece.status.IsAusVorgUebernommen() ? vorgaenger(piece) : &piece;
      };
      // For a delivery note the billed piece may be that of its order, and with a main order the
      // one behind that. If the invoice took the order's piece, the note's own count is 0 and the
      // order's 1 makes up for it.
      const Stueck* berechnet = stueck.art.IstLieferschein() ? behind(stueck) : &stueck;
      if (!vorgang->GetBeleg(berechnet->beleg)) continue;  // without its order it hears of no hand-back
      if (berechnet->art.IstAuftrag() && m_mitHauptAuftrag) berechnet = behind(*berechnet);
      if (berechnet != &stueck && status.IsUebergeben())
        marken[Uebergeben] +=
            erhalten[berechnet->status.GetKid()][berechnet->art.IstHauptAuftrag() ? Abgerechnet : Uebergeben];
      // The flags must stand in the order of the enum. They count as 0 or 1, so a piece found in
      // two invoices gives 2 against 1 and fails, as does a flag without a successor.
      ASSERT_EQ(marken, (Marken{status.IsAnBAUebergeben(), status.IsGeliefert(), status.IsGutgeschrieben(),
                                status.IsUebergeben(), status.IsAbgerechnet(), status.IsAnVertragUebergeben()}))
          << stueck.art.GetT().ToUtf8();
    }

    for (const IBeleg* beleg : Alle()) {
      const int stueck = int(StueckeIn(*beleg).size());
      if (!beleg->IsLieferschein() && !beleg->IsBetriebsAuftrag()) {
        const Y_Currency berechnet =  // a final invoice may also deduct what it finds in an earlier link
            beleg->IsSchlussRechnung() ? beleg->GetBelegPositionsSumme(Mandant) : beleg->GetBelegNettoSumme(Mandant);
        // Each piece costs 100, so three pieces must make 300 whatever has been moved.
        ASSERT_EQ(berechnet, Betrag(100) * stueck) << beleg->ClassName().ToUtf8();
      }
      if (beleg->IsAbschlagsZahlung()) continue;
      ASSERT_EQ(beleg->GetPosStkZahl(), stueck) << beleg->ClassName().ToUtf8();
      int uebergebbare = 0;
      for (const IPositionEntry* position : *beleg->GetPositionsDaten()) {
        ASSERT_EQ(position->GetStueck(), position->GetPosState()->GetStueckZahl());
        uebergebbare += position->GetPosState()->GetUebergebbareStkZahl();
      }
      if (beleg->IsAngebot() || beleg->IsAuftrag() || beleg->IsTeilRechnung()) {
        // The document's own count must agree with the sum over the states of its positions.
        ASSERT_EQ(beleg->GetUebergebbarePosStkZahl(), uebergebbare) << beleg->ClassName().ToUtf8();
      }
    }
  }

 protected:
  enum { Rechnungen, TeilRechnungen, Abschlaege };
  // The order of declaration matters: this is initialised first, and m_mitHauptAuftrag and
  // m_letzteRechnung are computed from it. Seed 3 gives plain invoices, seed 4 partial invoices
  // and seed 5 down payments.
  const int m_art = GetParam() % 3;
  // Plain invoices start from a quote. For the chains an odd seed starts from a main order: seed 5
  // does, seed 4 does not.
  const bool m_mitHauptAuftrag = m_art != Rechnungen && GetParam() % 2;

 private:
  // Holds values and no pointers, so it outlives the document it was read from and a reload in
  // between.
  struct Stueck {
    Y_AtVKBelegArt art;
    Y_ID beleg, zeile;
    Y_PosHerkunft herkunft;
    Y_StueckStatus status;
  };
  static bool IsAnfang(const Y_AtVKBelegArt& art) { return art.IstAngebot() || art.IstHauptAuftrag(); }
  // The lambda is generic because the rows of the two tables have different types but offer the
  // same state and id.
  static std::vector<Stueck> StueckeIn(const IBeleg& beleg) {
    std::vector<Stueck> stuecke;
    const auto add = [&](const auto& zeile) {
      for (const Y_StueckStatus& status : zeile.GetPosState()->GetIterator())
        stuecke.push_back(
            {beleg.GetBelegArt(), beleg.GetKid(), zeile.GetKid(), zeile.GetPosState()->GetHerkunft(), status});
    };
    if (const Y_AbzTab* abzTab = Y_AbzTab::Of(beleg)) {
      for (const IAbzTabEntry* zeile : *abzTab)
        if (zeile->IsAbzPosEntry()) add(*zeile);
    } else {
      for (const IPositionEntry* position : *beleg.GetPositionsDaten()) add(*position);
    }
    return stuecke;
  }
  std::vector<Stueck> AlleStuecke() {
    std::vector<Stueck> stuecke;
    for (const IBeleg* beleg : Alle()) std::ranges::move(StueckeIn(*beleg), std::back_inserter(stuecke));
    return stuecke;
  }

  // Credit notes and separations work on this kind: any invoice without a chain, the final one
  // with it.
  bool (IBeleg::* const m_letzteRechnung)() const = m_art == Rechnungen ? &IBeleg::IsRechnung
                                                                        : &IBeleg::IsSchlussRechnung;
  std::vector<Stueck> m_geloeschte;
  // Ids of pieces that have no predecessor although their document is no first one: those added by
  // a changed count and those separated from where they came from.
  Y_Kid_Set m_eigene;
};

TEST_P(ZufallsWeg, EveryPieceIsCountedOnce) {
  YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError());  // else the state of each piece reads the same
  IBeleg& anfang = m_mitHauptAuftrag ? Neu(L"Y_HauptAuftrag") : Neu(L"Y_Angebot");
  // 24 pieces in three rows; the single one covers the case that cannot be split.
  for (const int stueck : {1, 8, 15}) AddPosition(anfang, stueck, 100);
  const struct {
    const char* name;
    int gewicht;
    bool (ZufallsWeg::*tu)();
  } arten[] = {{"takeover", 10, &ZufallsWeg::Uebernimm},
               {"hand-back", 4, &ZufallsWeg::GibZurueck},
               {"separation", 3, &ZufallsWeg::Trenne},
               {"split", 3, &ZufallsWeg::TeileEine},
               {"merge", 3, &ZufallsWeg::Vereine},
               {"deletion", 1, &ZufallsWeg::Loesche},
               {"discard", 2, &ZufallsWeg::Verwirf},
               {"count", 2, &ZufallsWeg::AendereStueckzahl},
               {"chain", m_art == Rechnungen ? 0 : 3, &ZufallsWeg::Verkette}};
  std::map<std::string, int> gelungen;
  for (int schritt = 0; schritt < 360; ++schritt) {
    const auto vorher = Zustand();
    const auto* art = arten;
    // Weighted draw: the weights are subtracted until the number falls below zero. A 12 less 10 is
    // 2, less 4 is negative, so it means hand-back. The limits 28 and 31 are the sums of the
    // weights without and with the chain and must change with them, or the walk runs past the
    // table or misses its end.
    for (int wahl = Bis(m_art == Rechnungen ? 28 : 31); (wahl -= art->gewicht) >= 0;) ++art;
    SCOPED_TRACE("step " + std::to_string(schritt) + ", " + art->name);
    if ((this->*art->tu)()) ++gelungen[art->name];
    else ASSERT_TRUE(Zustand() == vorher) << GetMeldungen();
    // Saving and loading after every 60th step shows whether the state survives; no pointer to a
    // document is kept from one step to the next.
    if (schritt % 60 == 59) SpeichereUndLade();
    // A fatal assertion in Pruefe returns from that function alone, so this macro is needed to end
    // the walk too.
    ASSERT_NO_FATAL_FAILURE(Pruefe()) << GetMeldungen();
    // Refused actions leave messages behind; they are cleared so that a later failure prints its
    // own.
    errors.Clear();
  }
  // Each action must have succeeded at least once, since a walk in which one is refused throughout
  // would not test it.
  for (const auto& art : arten) EXPECT_TRUE(art.gewicht == 0 || gelungen[art.name] > 0) << art.name;
}
// The upper bound is exclusive, so the seeds run from 1 to 9: 3, 6 and 9 with plain invoices, 1, 5
// and 7 with a chain from a main order, 2, 4 and 8 with one from a quote.
INSTANTIATE_TEST_SUITE_P(Seeds, ZufallsWeg, testing::Range(1u, 10u));
// Refused, an emptied final invoice keeps no deduction of what it has not.
INSTANTIATE_TEST_SUITE_P(Refusal, ZufallsWeg, testing::Values(1373u));

}  // namespace
