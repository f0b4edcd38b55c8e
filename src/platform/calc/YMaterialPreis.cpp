/*
 * Sums material costs by kind and keeps a total and a cut-off-free amount side by side, for the
 * purchase price and for its installation part. InitByMaterialListe turns each material into one
 * price and hands it to AddUp, which merges it into the entry of the same kind. Subtract takes the
 * same path with negated prices. A separate map holds amounts under another system's component ids
 * and goes to and from exchange items.
 */
#include "platform/calc/YMaterialPreis.h"

#include "platform/appfw/YMaterial.h"
#include "platform/core/YItemParts.h"
#include "platform/trade/YKalkSchema.h"

using Art = Y_MaterialPreis::Art;

namespace {
// The macro expands to one test per material kind, and the first that matches decides. A material
// that matches none is booked as Artikel.
Art GetArtOf(const Y_Material& material) {
#define Y_PREIS_ART_OF(Kind, View) if (material.IsMaterial##Kind()) return Art::Kind;
  Y_MATERIAL_KINDS(Y_PREIS_ART_OF)
  return Art::Artikel;
}
}  // namespace

double Y_MaterialPreis::ErmittleMaterialGemeinKostenZuschlag(const Y_KalkSchema& schema) const {
  switch (m_art) {
    case Art::Holz:
    case Art::Kantel: return schema.GetMaterialGMKZuschlagHolz();
    case Art::Profil:
    case Art::AluProfil: return schema.GetMaterialGMKZuschlagProfile();
    case Art::Anstrich: return schema.GetMaterialGMKZuschlagAnstrich();
    case Art::Glas: return schema.GetMaterialGMKZuschlagGlas();
    case Art::Fuellung: return schema.GetMaterialGMKZuschlagFuellung();
    case Art::Beschlag: return schema.GetMaterialGMKZuschlagBeschlag();
    case Art::Beschichtung: return schema.GetMaterialGMKZuschlagBeschichtung();
    case Art::Sonstiges: return schema.GetMaterialGMKZuschlagZubHolz();  // what goes with the timber
    // These three leave the switch and share the article surcharge below.
    case Art::Artikel:
    case Art::Zubehoer:
    case Art::Konstruktion: break;
  }
  return schema.GetMaterialGMKZuschlagArtikel();
}

// Exchanges the total first and then scales the other three amounts by new over old. With 100 in
// total, 80 without cut-off and 50 for the installation, SetPreis(200) gives 160 and 100.
void Y_MaterialPreis::SetPreis(Y_Currency preis) {
  const Y_Currency bisher = std::exchange(m_preis.mit, preis);
  // With no old price there is no ratio, and the division below would be by zero. The amount
  // without cut-off then equals the price, and the installation part stays as it is.
  if (bisher.IsZero()) {
    m_preis.ohne = preis;
    return;
  }
  for (Y_Currency* betrag : {&m_preis.ohne, &m_montage.mit, &m_montage.ohne})
    *betrag = Y_Currency::FromDouble(betrag->ToDouble() * preis.ToDouble() / bisher.ToDouble());
}

// One installation amount other than zero is enough to clear both. Otherwise both price amounts
// are copied, so the cut-off share is kept.
bool Y_MaterialPreis::ToggleMontagePart() {
  const bool ohneMontage = m_montage.mit.IsZero() && m_montage.ohne.IsZero();
  m_montage = ohneMontage ? m_preis : Betrag();
  return true;
}

// Does not compare kinds: the left side keeps its own, so the caller has to pair equal ones, as
// AddUp does.
Y_MaterialPreis& Y_MaterialPreis::operator+=(const Y_MaterialPreis& other) {
  m_preis.mit += other.m_preis.mit;
  m_preis.ohne += other.m_preis.ohne;
  m_montage.mit += other.m_montage.mit;
  m_montage.ohne += other.m_montage.ohne;
  return *this;
}

Y_MaterialPreis Y_MaterialPreis::operator-() const {
  Y_MaterialPreis negativ(m_art);
  negativ.m_preis = {-m_preis.mit, -m_preis.ohne};
  negativ.m_montage = {-m_montage.mit, -m_montage.ohne};
  return negativ;
}

void Y_MaterialPreis::Fields(Y_Fields& f) {
  f.Version(L"Y_MaterialPreis", 1);
  f(L"art", m_art);
  f(L"preis", m_preis.mit);
  f(L"montagepreis", m_montage.mit);
  f(L"preisohneverschnitt", m_preis.ohne);
  f(L"montagepreisohneverschnitt", m_montage.ohne);
  // The kind comes from stored data and may be out of range. The test relies on Konstruktion being
  // the first enumerator and Artikel the last.
  if (m_art < Art::Konstruktion || m_art > Art::Artikel) {
    m_art = Art::Artikel;
    f.Fail();
  }
}

Y_MaterialPreise::Y_MaterialPreise(bool mitNullPreisen) {
  if (!mitNullPreisen) return;
  // Konstruktion and Artikel get no zero entry. AddUp appends one when such a price arrives.
  for (const Art art : {Art::Profil, Art::AluProfil, Art::Glas, Art::Fuellung, Art::Beschlag, Art::Holz, Art::Kantel,
                        Art::Anstrich, Art::Beschichtung, Art::Zubehoer, Art::Sonstiges})
    AddTail(Y_MaterialPreis(art));
}

void Y_MaterialPreise::AddUp(const Y_MaterialPreis& preis) {
  if (Y_MaterialPreis* const gleicher = pFind(&Y_MaterialPreis::GetArt, preis.GetArt())) *gleicher += preis;
  else AddTail(preis);
}

bool Y_MaterialPreise::InitByMaterialListe(const Y_MaterialListe& liste) {
  RemoveAll();
  for (const Y_Material* material : liste) {
    const Y_Currency preis = material->GetMaterialGesamtPreis();
    // Unit price times quantity: 12.50 at a quantity of 4 gives 50.00. The constructor sets both
    // amounts of a pair to the total, so this one has to be put in afterwards.
    const Y_Currency ohneVerschnitt = Y_Currency::FromDouble(material->GetPreis().ToDouble() * material->GetMenge());
    const bool montage = material->IsMontageMaterial();
    Y_MaterialPreis eigener(GetArtOf(*material), preis, montage ? preis : Y_Currency());
    eigener.SetPreisOhneVerschnitt(ohneVerschnitt);
    if (montage) eigener.SetMontagePreisOhneVerschnitt(ohneVerschnitt);
    AddUp(eigener);
  }
  return true;
}

bool Y_MaterialPreise::Subtract(const Y_MaterialPreise& andere) {
  // The copy holds the source still while AddUp changes or extends this list. Taking 50 from 30
  // leaves -20, and an entry that reaches zero stays in the list.
  const Y_MaterialPreise abzuege = andere;  // may be this very list
  for (const Y_MaterialPreis& preis : abzuege) AddUp(-preis);
  return true;
}

Y_Currency Y_FremdSystemPreise::GetBetrag(int komponente) const {
  const Y_Currency* const betrag = pFindValueAt(komponente);
  return betrag ? *betrag : Y_Currency();
}

bool Y_FremdSystemPreise::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemSequence* const ziel = YItemSequence(item);
  if (!ziel) return false;
  for (const auto& [komponente, betrag] : *this) {
    auto& preis = ziel->AddNew<Y_ExchangeItemClass>(L"preis");
    preis.AddItem(L"komponente", komponente);
    preis.AddItem(L"betrag", betrag);
  }
  return true;
}

bool Y_FremdSystemPreise::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemSequence* const quelle = YItemSequence(item);
    if (!quelle) return false;
    // Collected apart and moved in at the end, so an element without an id or an amount leaves the
    // present prices untouched.
    Y_FremdSystemPreise preise;
    for (const auto& preis : *quelle) {
      const Y_ExchangeValue* const komponente = YItemValue(preis, L"komponente");
      const Y_ExchangeValue* const betrag = YItemValue(preis, L"betrag");
      if (!komponente || !betrag) return false;
      preise.SetValueAt(komponente->GetInt32Value(), betrag->GetCurrencyValue());
    }
    *this = std::move(preise);
    return true;
  });
}
