/*
 * Works out the quantities and prices with which one entry is printed, so that quantity times unit
 * price meets the total. The overloads reduce the kinds of entries to one common description, from
 * which a short-lived calculator fills the stored marks. The quantities come first, because they
 * decide whether the line is printed by pieces or by the article's own unit. The entry's own
 * prices follow, then those of a position with all below it, the price per piece of the position,
 * and last a possible split into single pieces. Each of these steps reads what earlier ones
 * stored, so their order matters. The report at the end just lists the stored marks.
 */
#include "lumo/printdata/YDruckPreisMarkenErmittler.h"

#include <algorithm>

#include "lumo/entries/IPositionEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/measures/YStueckInMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/prices/YFolgeZubehoerPreis.h"
#include "lumo/prices/YPosExtensionPreis.h"
#include "lumo/prices/YZubehoerPreis.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "platform/core/YDouble.h"
#include "platform/core/YReport.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitId.h"

namespace {
using Block = Y_DruckPreisMarkenErmittler::Block;
using K = Y_PreisKomponente;

// Yields 1 where there is no entry or no owner, which leaves the products it goes into unchanged.
int GetStueckDesOwners(const IPosTabEntry* entry) {
  return entry && entry->GetOwner() ? entry->GetOwner()->GetStueck() : 1;
}
}  // namespace

// What the levels of entries differ in
struct Y_DruckPreisMarkenErmittler::Zeile {
  // Both are references, so the objects have to outlive the calculation. The callers name these
  // fields in the order of their declaration, as designated initializers demand; moving a field
  // here means moving it there too.
  const Y_PosTabEntryMenge& Menge;
  const Y_PreisAufbau& Preis;
  Y_Prozent MwstSatz;
  // Goes to first() on the price's shares, so it must not exceed their number.
  std::size_t VerrechneteAnteile = 0;  // so many of the price's first scopes are settled into it
  bool IsPosition = false;
  bool HasChildren = false;
  // They stay 1 for a position, whose own pieces already come with Menge.
  int StueckPosition = 1, StueckZubehoer = 1;  // of its owners
};

// Computes the marks of one entry. What is derived from a price is zero while the entry does not show it.
class Y_DruckPreisMarkenErmittler::Rechner : Zeile {
 public:
  Rechner(Y_DruckPreisMarkenErmittler& marken, const Zeile& zeile)
      : Zeile(zeile), m_marken(marken), m_ext(marken.CalcExt()), m_ausgewiesen(Preis.IsAusgewiesen()) {}

  bool Berechne() {
    const Y_AtRabattBasis& basis = Preis.GetRabattBasis();
    // Without a group the id is reset, so that a finder used again does not keep the group of the
    // entry before.
    m_marken.m_rabattGruppenId = basis.HasGruppe() ? Preis.GetRabattGruppenId() : Y_ID();
    // Has to come first: it sets m_jeStueck, on which the rent flag and all unit prices depend.
    ComputeMengen();
    // The shares have their rents only in the extended mode: without it, an entry with shares cannot tell.
    m_marken.m_hasMietPreis = (m_ext || VerrechneteAnteile == 0) && HasMiete(m_jeStueck);
    ComputeEigenePreise();
    // Builds on the entry's own total and print price, which the step before has stored.
    if (IsPosition) ComputePositionsPreise();
    ComputePreisJeStkPos();
    // Comes last because it divides finished print prices; the totals stay as they are.
    if (const int anzahl = CountInEinerZeile(); anzahl != 1) DruckeEinzeln(anzahl);
    return true;
  }

 private:
  Y_DruckPreis& Get(Block block) { return m_marken.m_preise[std::size_t(block)]; }
  Y_Currency Runde(auto betrag) const { return Y_Preis(betrag, Preis.GetWaehrung()); }
  template <class T>
  T WennAusgewiesen(const T& wert) const {
    return m_ausgewiesen ? wert : T();
  }
  // Needs the quantity from ComputeMengen. It takes the calculator's own number, not the mark of
  // the same name, which DruckeEinzeln replaces later.
  Y_Currency MalDruckMenge(Y_Currency betrag) const { return WennAusgewiesen(Runde(betrag.ToDouble() * m_druckMenge)); }
  // A quantity of zero gives an amount of zero instead of a division by zero.
  Y_Currency Je(Y_Currency betrag, double menge) const {
    return menge == Y_Menge::m_kZeroValue ? Y_Currency() : Runde(betrag.ToDouble() / menge);
  }

  // Example: an accessory of 12 m with 2 pieces, under a position of 3 pieces, has 2 * 3 = 6
  // pieces in all and 6 * 12 = 72 m. One piece of the position takes 12 * 2 = 24 m. The line then
  // shows either 6 pieces or 72 m.
  void ComputeMengen() {
    const Y_Menge& menge = Menge.GetGesamtMenge();
    // The first factor is converted so that the whole product is computed in double and cannot
    // overflow an int.
    m_alleStuecke = double(Menge.GetStueck()) * StueckPosition * StueckZubehoer;
    m_marken.m_artikelMenge = menge;
    m_marken.m_stueck = Y_Menge(Menge.GetStueck(), Y_EinheitId::Stueck);
    m_marken.m_mengeMalStk = Y_Menge(m_alleStuecke * menge.GetValue(), menge.GetEinheit());
    // The pieces of the position are left out on purpose, as this is the quantity for one of them.
    m_marken.m_mengeJeStkPos = IsPosition ? menge : menge * Menge.GetStueck() * StueckZubehoer;

    // The price is for the article's own unit: that of 12 m does not go with 12,000 mm, not even before a discount of
    // all of it.
    const bool passt = AreDoublesEqual(menge.GetValue(), Preis.GetArtikelMenge().GetValue()) &&
                       Preis.GetAuszuweisendenGesamtPreis() ==
                           Runde(Preis.GetArtikelPreis().ToDouble() * m_marken.m_mengeMalStk.GetValue());
    // Entries with children go by pieces anyway, so the flag stays false for them. Example: 72 m
    // at 0.33 make 23.76; if the total to be shown is 24.00, the line changes to 6 pieces at 4.00.
    // Other entries than positions are adjusted only if their price is shown, since otherwise they
    // print no price that could miss the total.
    m_marken.m_hasDruckEpAnpassung = !HasChildren && (IsPosition || m_ausgewiesen) && !passt;
    m_jeStueck = HasChildren || m_marken.m_hasDruckEpAnpassung;
    m_marken.m_druckMenge = m_jeStueck ? Y_Menge(m_alleStuecke, Y_EinheitId::Stueck) : m_marken.m_mengeMalStk;
    m_druckMenge = m_marken.m_druckMenge.GetValue();
  }

  // The price by the article's unit holds the article alone, so the settled shares count only for
  // the price of a piece.
  bool HasMiete(bool jeStueck) const {
    const auto vermietet = [](const Y_PreisAnteil& anteil) { return !anteil.GetMietProzent().IsNull(); };
    return !Preis.GetMietProzentArtikel().IsNull() ||
           (jeStueck && std::ranges::any_of(Preis.GetAnteile().first(VerrechneteAnteile), vermietet));
  }

  // A component of one piece: the share of the article and those of so many scopes
  Y_Currency Summe(K komponente, std::size_t anteile) const {
    // Each share is rounded before it is added, not the sum at the end. In cents, two shares of
    // 0.334 add 0.66, where rounding once would give 0.67.
    Y_Currency summe = Preis.GetEpAnteilArtikel(komponente);
    for (const Y_PreisAnteil& anteil : Preis.GetAnteile().first(anteile)) summe += Runde(anteil.Get(komponente));
    return summe;
  }

  // Outside the extended mode just the price is filled and the rest stays zero. By the piece the
  // components are added up from the shares; by the unit they are read from the price, and anteile
  // has no effect. The amount before discount is the price plus its discounts, so 90 with
  // discounts of 10 gives 100.
  Y_DruckPreis ReadKosten(Y_Currency preis, bool jeStueck, std::size_t anteile) const {
    Y_DruckPreis block;
    block.Preis = preis;
    if (!m_ext) return block;
    block.Material = jeStueck ? Summe(K::MaterialPreis, anteile) : Preis.GetMaterialPreis().GetValue();
    block.BasisVk = jeStueck ? Summe(K::VerkaufsPreis, anteile) : Preis.GetVkBasisPreis().GetValue();
    block.OhneRabatt = jeStueck ? Runde(preis + Summe(K::Rabatt, anteile)) : Preis.GetGrundPreis().GetValue();
    return block;
  }

  // A position keeps its price here even if it is not shown separately; any other entry then gets
  // an empty block.
  Y_DruckPreis ReadEigenenPreis(bool jeStueck, bool mitMiete) const {
    if (!IsPosition && !m_ausgewiesen) return {};
    const Y_Currency preis = jeStueck ? Preis.GetAuszuweisendenEinzelPreis() : Preis.GetArtikelPreis().GetValue();
    Y_DruckPreis block = ReadKosten(preis, jeStueck, VerrechneteAnteile);
    if (m_ext && mitMiete)
      block.Miete = jeStueck ? Summe(K::MietPreis, VerrechneteAnteile) : Preis.GetMietPreis().GetValue();
    // By the article's unit no share is part of the price, so none may have a say in the rates.
    ComputeDifferenzen(block, jeStueck ? VerrechneteAnteile : 0);
    return block;
  }

  // By the unit it is what the position itself costs, as agreed: its total, divided again, would miss that by a
  // rounding that looks like a discount.
  Y_DruckPreis ReadPositionsPreis(bool jeStueck) {
    // Pass either true or m_jeStueck: the branch by the unit divides by m_druckMenge and adds to
    // the print price, and both are in the article's unit only if the line is. Example: 12 m at
    // 2.00 make an own total of 24.00; with a position total of 36.00, the 12.00 from below add
    // 1.00 per metre, which gives 3.00.
    const Y_DruckPreis& eigener = Get(Block::DruckEinzelPreis);
    const Y_Currency darunter = Get(Block::PosGesamtPreis).Preis - Get(Block::GesamtPreis).Preis;
    const Y_Currency preis = jeStueck ? Preis.GetEinzelPreis().GetValue() : eigener.Preis + Je(darunter, m_druckMenge);
    Y_DruckPreis block = ReadKosten(preis, jeStueck, Preis.GetAnteile().size());
    if (m_ext) block.Miete = jeStueck ? Preis.GetEpMietPreis().GetValue() : eigener.Miete;
    ComputeDifferenzen(block, Preis.GetAnteile().size());
    return block;
  }

  // The rates are those that were agreed, if the article and all that has a part in the amounts have the same.
  void ComputeDifferenzen(Y_DruckPreis& block, std::size_t anteile) const {
    // Preis, OhneRabatt, BasisVk and Miete have to be in the block before this call.
    if (!m_ext || !m_ausgewiesen) return;
    const auto haben = [&](double satz, K basis, X_Double (Y_PreisAnteil::*get)() const) {
      // Shares with a basis of zero are passed over, and with no shares at all the article's rate
      // stands. Example: an article of 100 with 10 % and a share of 50 without discount differ, so
      // the rate is calculated from 10 against 150.
      return std::ranges::all_of(Preis.GetAnteile().first(anteile), [&](const Y_PreisAnteil& anteil) {
        return anteil.Get(basis).IsZero() || AreDoublesEqual((anteil.*get)().ToDouble(), satz);
      });
    };
    block.Rabatt = block.OhneRabatt - block.Preis;
    block.Korrektur = block.OhneRabatt - block.BasisVk;
    const double rabatt = Preis.GetRabattProzentExtern(), miete = Preis.GetMietProzentArtikel().ToDouble();
    block.RabattSatz = haben(rabatt, K::GrundPreis, &Y_PreisAnteil::GetRabattProzent)
                           ? Y_Percent(rabatt)
                           : GetSatz(block.Rabatt, block.OhneRabatt);
    block.MietSatz = haben(miete, K::MietPreis, &Y_PreisAnteil::GetMietProzent) ? Y_Percent(miete)
                                                                                : GetSatz(block.Miete, block.Preis);
  }
  // What costs nothing has no discount, not an infinite one.
  static Y_Percent GetSatz(Y_Currency teil, Y_Currency von) {
    return teil.IsZero() ? Y_Percent() : Y_Percent::CalcPercent(teil, von);
  }

  // For totals and for the article price, which has no total of its own to be derived from.
  Y_DruckPreis WithMwstBySatz(Y_DruckPreis block) const {
    block.Mwst = WennAusgewiesen(Runde(Y_Percent::CalcPercentage(MwstSatz, block.Preis)));
    block.InclMwst = WennAusgewiesen(block.Preis + block.Mwst);
    return block;
  }

  // The gross amount is divided from the total and the tax is what remains, so that net and tax
  // add up to gross. Example: 10.00 net for 3 pieces at 19 % is 11.90 gross; one piece has 3.97
  // gross and 3.33 net, hence 0.64 tax, where the rate alone would give 0.63.
  Y_DruckPreis WithMwstFrom(const Y_DruckPreis& gesamt, double menge, Y_DruckPreis block) const {
    // Dividing by zero pieces would give a gross amount of zero and thus a negative tax, so the
    // rate is applied instead.
    if (menge == Y_Menge::m_kZeroValue) return WithMwstBySatz(block);
    block.InclMwst = WennAusgewiesen(Je(gesamt.InclMwst, menge));
    block.Mwst = WennAusgewiesen(block.InclMwst - block.Preis);
    return block;
  }

  // First half of a total: the unit prices need its gross amount, while its other amounts need the
  // print price. CompleteGesamtPreis adds those afterwards.
  Y_DruckPreis BeginGesamtPreis(Y_Currency preis) const {
    Y_DruckPreis block;
    block.Preis = preis;
    return WithMwstBySatz(block);
  }

  // The amounts are products of the printed unit price, but Preis keeps the total as agreed, so a
  // rounding ends up in the discount. The rent has to be set before, as its rate is derived here.
  void CompleteGesamtPreis(Y_DruckPreis& gesamt, const Y_DruckPreis& druckEinzelPreis, std::size_t anteile) const {
    for (const auto marke : {&Y_DruckPreis::Material, &Y_DruckPreis::BasisVk, &Y_DruckPreis::OhneRabatt})
      gesamt.*marke = MalDruckMenge(druckEinzelPreis.*marke);
    ComputeDifferenzen(gesamt, anteile);
  }

  // The reference points into the stored marks, so the later lines complete the total in place.
  void ComputeEigenePreise() {
    const bool miete = m_marken.m_hasMietPreis;
    Y_DruckPreis& gesamt = Get(Block::GesamtPreis) = BeginGesamtPreis(Preis.GetAuszuweisendenGesamtPreis());
    Get(Block::DruckEinzelPreis) = WithMwstFrom(gesamt, m_druckMenge, ReadEigenenPreis(m_jeStueck, miete));
    // Asks for the rent of the article alone; the flag in miete may come from a settled share,
    // which is not in this price.
    Get(Block::ArtikelPreis) = WithMwstBySatz(ReadEigenenPreis(false, HasMiete(false)));
    Get(Block::EinzelPreis) = WithMwstFrom(gesamt, m_alleStuecke, ReadEigenenPreis(true, miete));
    gesamt.Miete = MalDruckMenge(Get(Block::DruckEinzelPreis).Miete);
    CompleteGesamtPreis(gesamt, Get(Block::DruckEinzelPreis), VerrechneteAnteile);
  }

  // The scopes count in full here, also those that are shown separately, so the number of all
  // shares is passed instead of VerrechneteAnteile.
  void ComputePositionsPreise() {
    Y_DruckPreis& gesamt = Get(Block::PosGesamtPreis) = BeginGesamtPreis(Preis.GetGesamtPreis());
    if (m_ext) gesamt.Miete = Preis.GetGpMietPreis();
    Get(Block::DruckPosEinzelPreis) = WithMwstFrom(gesamt, m_druckMenge, ReadPositionsPreis(m_jeStueck));
    Get(Block::PosEinzelPreis) = WithMwstFrom(gesamt, m_alleStuecke, ReadPositionsPreis(true));
    CompleteGesamtPreis(gesamt, Get(Block::DruckPosEinzelPreis), Preis.GetAnteile().size());
  }

  // Starts from the price of a piece for a position, and from the total for other entries: 24.00
  // under a position of 3 pieces becomes 8.00. The rates are kept, since dividing both amounts
  // does not change their ratio.
  void ComputePreisJeStkPos() {
    Y_DruckPreis& block = Get(Block::PreisJeStkPos) = Get(IsPosition ? Block::PosEinzelPreis : Block::GesamtPreis);
    block.Material = block.BasisVk = block.Korrektur = {};
    for (Y_Currency* betrag :
         {&block.OhneRabatt, &block.Rabatt, &block.Preis, &block.Mwst, &block.InclMwst, &block.Miete})
      *betrag = *betrag / StueckPosition;
  }

  // 1: nobody asks for them, or the price cannot be divided, as it is or before its discount.
  int CountInEinerZeile() const {
    // A line by the article's unit already counts its quantity, so the question arises only for
    // lines by pieces.
    const int anzahl = m_jeStueck && m_marken.m_mode & JedesStueck() ? YStueckInMenge(m_marken.m_artikelMenge) : 1;
    const auto teilbar = [&](Block block) {
      const Y_DruckPreis& preis = m_marken.Get(block);
      // The rounded part times the count must give the amount back: 10.00 splits into 4 times
      // 2.50, but not into 3, as 3 * 3.33 is 9.99. A count of 0 passes only where these amounts
      // are zero.
      return std::ranges::all_of(std::array{preis.Preis, preis.OhneRabatt, preis.Miete},
                                 [&](Y_Currency betrag) { return Je(betrag, anzahl) * anzahl == betrag; });
    };
    return teilbar(Block::DruckEinzelPreis) && teilbar(Block::DruckPosEinzelPreis) ? anzahl : 1;
  }

  // Example: 2 pieces of 4 handles at 10.00 become 8 handles at 2.50, and the total stays 20.00.
  // Material and BasisVk are not tested for divisibility and may be rounded.
  void DruckeEinzeln(int anzahl) {
    m_marken.m_druckMenge = m_marken.m_mengeMalStk;
    for (const auto& [einzeln, gesamt] : {std::pair(Block::DruckEinzelPreis, Block::GesamtPreis),
                                          std::pair(Block::DruckPosEinzelPreis, Block::PosGesamtPreis)}) {
      Y_DruckPreis& block = Get(einzeln);
      for (const auto marke : {&Y_DruckPreis::Material, &Y_DruckPreis::BasisVk, &Y_DruckPreis::OhneRabatt,
                               &Y_DruckPreis::Preis, &Y_DruckPreis::Miete})
        block.*marke = Je(block.*marke, anzahl);
      // A difference of zero has to stay zero. Outside the extended mode OhneRabatt is zero, and
      // with a price of 2.50 the subtraction would show a discount of -2.50.
      block.Rabatt = block.Rabatt.IsZero() ? Y_Currency() : block.OhneRabatt - block.Preis;
      block.Korrektur = block.Korrektur.IsZero() ? Y_Currency() : block.OhneRabatt - block.BasisVk;
      // Takes the quantity from the marks, which was just replaced; the calculator's own number
      // still counts the undivided pieces.
      block = WithMwstFrom(Get(gesamt), m_marken.m_druckMenge.GetValue(), block);
    }
  }

  Y_DruckPreisMarkenErmittler& m_marken;
  const bool m_ext, m_ausgewiesen;
  bool m_jeStueck = false;  // how the line is printed
  double m_alleStuecke = 0, m_druckMenge = 0;
};

// Finds the kind of the entry by casts and gives false for a kind it does not know. The quantity
// and price objects are temporaries that live until the called overload returns, so nothing may
// keep a pointer to them.
bool Y_DruckPreisMarkenErmittler::ErmittleDruckMarkenWerte(IPosTabEntry& entry, const Y_Prozent& mwstSatz) {
  // The extended marks read components that need a price object of the calculation level.
  const int level = CalcExt() ? Y_PosTabEntryPreis::KalkLevel() : Y_PosTabEntryPreis::Default();
  const int stueckOwner = GetStueckDesOwners(&entry);
  if (auto* const position = dynamic_cast<IPositionEntry*>(&entry))
    return ErmittleDruckMarkenWerte(position->CreatePositionsMengenBearbeiter(false).get(),
                                    Y_PositionsPreis::CreateOhneOptionen(*position, m_ansicht, level).get(), mwstSatz,
                                    entry.HasChildren());
  if (auto* const zubehoer = dynamic_cast<IZubehoerEntry*>(&entry))
    return ErmittleDruckMarkenWerte(zubehoer->CreateZubehoerMengenBearbeiter(false).get(),
                                    zubehoer->CreateZubehoerPreisBearbeiter(m_ansicht, level).get(), stueckOwner,
                                    mwstSatz, entry.HasChildren());
  if (auto* const extension = dynamic_cast<IPosExtensionEntry*>(&entry))
    return ErmittleDruckMarkenWerte(extension->CreatePosExtensionMengenBearbeiter().get(),
                                    extension->CreatePosExtensionPreisBearbeiter(m_ansicht, level).get(), stueckOwner,
                                    mwstSatz);
  auto* const teil = dynamic_cast<IFolgeZubehoerEntry*>(&entry);
  // The owner here is the accessory and its owner the position. With 2 accessories in each of 3
  // positions, 2 is passed first and 3 second.
  return teil && ErmittleDruckMarkenWerte(teil->CreateFolgeZubehoerMengenBearbeiter(false).get(),
                                          teil->CreateFolgeZubehoerPreisBearbeiter(m_ansicht, level).get(), stueckOwner,
                                          GetStueckDesOwners(entry.GetOwner()), mwstSatz);
}

bool Y_DruckPreisMarkenErmittler::ErmittleDruckMarkenWerte(Y_PositionsMenge* menge, Y_PositionsPreis* preis,
                                                           const Y_Prozent& mwstSatz, bool hasChildren) {
  if (!menge || !preis) return false;
  // The value of the enumerator serves as a count, so the price's shares have to be in the order
  // of the enumeration.
  const std::size_t verrechnete = std::size_t(Y_PreisBereich::AuszuweisendesZubehoer);  // those before it
  return Rechner(*this, {.Menge = *menge,
                         .Preis = *preis,
                         .MwstSatz = mwstSatz,
                         .VerrechneteAnteile = verrechnete,
                         .IsPosition = true,
                         .HasChildren = hasChildren})
      .Berechne();
}

// Just the first share of the price is settled into an accessory.
bool Y_DruckPreisMarkenErmittler::ErmittleDruckMarkenWerte(Y_SubPositionMenge* menge, Y_ZubehoerPreis* preis,
                                                           int stueckPosition, const Y_Prozent& mwstSatz,
                                                           bool hasChildren) {
  if (!menge || !preis) return false;
  return Rechner(*this, {.Menge = *menge,
                         .Preis = *preis,
                         .MwstSatz = mwstSatz,
                         .VerrechneteAnteile = 1,
                         .HasChildren = hasChildren,
                         .StueckPosition = stueckPosition})
      .Berechne();
}

// No shares are settled here, so the rent flag can be told even without the extended mode.
bool Y_DruckPreisMarkenErmittler::ErmittleDruckMarkenWerte(Y_PosExtensionMenge* menge, Y_PosExtensionPreis* preis,
                                                           int stueckPosition, const Y_Prozent& mwstSatz) {
  if (!menge || !preis) return false;
  return Rechner(*this, {.Menge = *menge, .Preis = *preis, .MwstSatz = mwstSatz, .StueckPosition = stueckPosition})
      .Berechne();
}

// Mind the order of the two counts, both int: the accessory's pieces come before those of the
// position, and a mix-up would compile and spoil the quantity and price per piece of the position.
bool Y_DruckPreisMarkenErmittler::ErmittleDruckMarkenWerte(Y_FolgeZubehoerMenge* menge, Y_FolgeZubehoerPreis* preis,
                                                           int stueckZubehoer, int stueckPosition,
                                                           const Y_Prozent& mwstSatz) {
  if (!menge || !preis) return false;
  return Rechner(*this, {.Menge = *menge,
                         .Preis = *preis,
                         .MwstSatz = mwstSatz,
                         .StueckPosition = stueckPosition,
                         .StueckZubehoer = stueckZubehoer})
      .Berechne();
}

Y_LStringW Y_DruckPreisMarkenErmittler::GetEinheitKurzBez(const Y_Menge& menge) {
  return menge.GetEinheit() ? menge.GetEinheit()->GetKurzBez() : Y_LStringW();
}

// Computes nothing, so the marks have to be found before.
bool Y_DruckPreisMarkenErmittler::GetReport(Y_Report& report) const {
  // The order is that of the printed table, not that of the enumeration; a new block needs a row
  // here to appear.
  const std::pair<Block, Y_LStringW> bloecke[] = {{Block::ArtikelPreis, L"ArtikelPreis"},
                                                  {Block::EinzelPreis, L"EinzelPreis"},
                                                  {Block::GesamtPreis, L"GesamtPreis"},
                                                  {Block::PosEinzelPreis, L"Pos EinzelPreis"},
                                                  {Block::PosGesamtPreis, L"Pos GesamtPreis"},
                                                  {Block::DruckEinzelPreis, L"Druck EinzelPreis"},
                                                  {Block::DruckPosEinzelPreis, L"DruckPos EinzelPreis"},
                                                  {Block::PreisJeStkPos, L"Preis je Stk Pos "}};
  const auto zeile = [&](const Y_LStringW& marke, const Y_LStringW& wert) {
    report.AddTableDataRow(marke + L"|" + wert, L'|');
  };
  const auto jaNein = [](bool ja) { return ja ? Y_LStringW(L"Ja") : Y_LStringW(L"Nein"); };
  report.AddElement(Y_ReportEntry::Heading2, L"Druckpreismarken");
  report.AddNewLine();
  report.AddFormat(Y_ReportEntry::Table, true);
  report.AddTableHeadRow(L"Marke|Wert", L'|');
  zeile(L"DruckEinzelpreiskorrektur", jaNein(m_hasDruckEpAnpassung));
  zeile(L"Mietpreis", jaNein(m_hasMietPreis));
  zeile(L"DruckMenge", m_druckMenge.ToString());
  zeile(L"Menge mal Stk", m_mengeMalStk.ToString());
  zeile(L"Menge je Stk Position", m_mengeJeStkPos.ToString());
  zeile(L"ArtikelMenge", m_artikelMenge.ToString());
  zeile(L"Stück", m_stueck.ToString());
  for (const auto& block : bloecke) {
    const Y_DruckPreis& preis = Get(block.first);
    const auto marke = [&](const Y_LStringW& name, const auto& wert) { zeile(block.second + name, wert.ToString()); };
    // ComputePreisJeStkPos clears these three for this block, so rows for them would show nothing
    // but zero.
    if (block.first != Block::PreisJeStkPos) {
      marke(L"Material", preis.Material);
      marke(L"BasisVk", preis.BasisVk);
      marke(L"Korrektur", preis.Korrektur);
    }
    marke(L"OhneRabatt", preis.OhneRabatt);
    marke(L"RabattSatz", preis.RabattSatz);
    marke(L"Rabatt", preis.Rabatt);
    marke(L"", preis.Preis);
    marke(L"Mwst", preis.Mwst);
    marke(L"InclMwst", preis.InclMwst);
    marke(L"MietSatz", preis.MietSatz);
    marke(L"Miete", preis.Miete);
  }
  report.AddFormat(Y_ReportEntry::Table, false);
  report.AddNewLine();
  return true;
}
