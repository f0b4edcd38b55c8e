/*
 * Walks a document or a single entry and gathers the materials it needs, with installation
 * material in a list of its own. Zaehle decides for each counted entry whether its own material
 * list is used or the entry itself is recorded at its purchase price. Both ways end in
 * AddEinzelMaterial, which a derived class may override, and from there in AddTo, which copies the
 * material into a list.
 */
#include "lumo/production/YPosTabMaterialErmittler.h"

#include "lumo/entries/YArtikelKind.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/subentries/IPosExtensionEntry.h"

namespace {
const Y_MaterialListe* MaterialListeVon(const IPosTabEntry& entry) {  // null: its kind has none
  if (const auto* variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(&entry)) return &variante->GetMaterialListe();
  const Y_TechnikTeil* technik = Y_TechnikTeil::Von(&entry);
  return technik ? &technik->GetMaterialListe() : nullptr;
}

Y_AtMontageArt MontageArtVon(const IPosTabEntry& entry) {
  const Y_ArtikelDaten* artikel = YArtikelDatenVon(entry);
  return artikel ? artikel->m_montageArt : Y_AtMontageArt::OhneMontage();
}
}  // namespace

std::unique_ptr<Y_Material> Y_PosTabMaterialErmittler::AlsMaterial(const IPosTabEntry& entry, double menge,
                                                                   Y_Currency preis, const Y_AtMontageArt& art) {
  auto material = std::make_unique<Y_MaterialZubehoer>();
  material->SetKey(entry.GetArtikelNr());
  material->SetText(entry.GetKurzBez());
  material->SetMenge(menge);
  material->SetPreis(preis);
  material->SetMontageArt(art);
  material->SetTechnik(entry.IsTechnikEntry());
  return material;
}

std::unique_ptr<Y_Material> Y_PosTabMaterialErmittler::AlsMaterial(const IPosTabEntry& entry,
                                                                   const Y_MaterialListe& liste) {
  // The list must not be empty. Only its first material is taken, and the quantity is that of the
  // entry, not the one in the list.
  auto material = liste.pFirst()->CreateCopy();
  material->SetMenge(entry.GetMenge().GetValue());
  material->SetMontageArt(MontageArtVon(entry));
  material->SetTechnik(true);
  return material;
}

void Y_PosTabMaterialErmittler::Begin(const Y_PosTabEntryListe* filter, const Y_MaterialCompareMode& mode) {
  SetFilter(filter);
  // Both lists compare alike, as GetCompleteMaterialListe sorts the one into a copy of the other.
  m_material.SetCompareMode(mode);
  m_montageMaterial.SetCompareMode(mode);
}

bool Y_PosTabMaterialErmittler::DoWork(IPosTabEntry* entry, const Y_MaterialCompareMode& mode) {
  if (!entry) return false;
  Begin(nullptr, mode);
  // An entry that is left out counts as success and adds nothing.
  return IsAusgelassen(*entry) || entry->Visit(*this);
}

bool Y_PosTabMaterialErmittler::DoWork(Y_PosTab* posTab, const Y_PosTabEntryListe* filter,
                                       const Y_MaterialCompareMode& mode) {
  if (!posTab) return false;
  Begin(filter, mode);
  return VisitPosTab(posTab);
}

bool Y_PosTabMaterialErmittler::DoWorkOnSingleObject(IPosTabEntry* entry) {
  if (!entry) return false;
  // The flag stays set for later runs of this object. Filter and compare mode are left as they
  // are, so several entries can be added one after another.
  m_mode |= OhneKinder;
  return IsAusgelassen(*entry) || entry->Visit(*this);
}

Y_MaterialListe Y_PosTabMaterialErmittler::GetCompleteMaterialListe() const {
  Y_MaterialListe alles = m_material;
  for (const Y_Material* material : m_montageMaterial) alles.AddSorted(material->CreateCopy());
  return alles;
}

bool Y_PosTabMaterialErmittler::Zaehle(IPosTabEntry& entry, int stueck) {
  const Y_MaterialListe* liste = MaterialListeVon(entry);
  // In the mode NurKalkuliertes a material list counts only if the purchase price depends on it;
  // otherwise the entry goes in by its price.
  const bool eigenes = liste && !liste->IsEmpty() && (!IsModeSet(NurKalkuliertes) || entry.DependsEkOnMaterial());
  if (!eigenes && entry.IsKonstruktionsEntry())
    return AddKonstruktionSelbst(static_cast<IPositionEntry&>(entry), stueck);
  if (!eigenes) return AddEntrySelbst(entry, stueck);
  if (!entry.IsKonstruktionsEntry() && !entry.IsKonstruktionsVarEntry() && !entry.IsAnbauEntry())
    return AddEinzelMaterial(&entry, AlsMaterial(entry, *liste).get(), stueck);
  bool ok = true;
  // Constructions, their variants and attachments bring every material of the list, the other
  // kinds above only the first one.
  for (const Y_Material* material : *liste) ok &= AddEinzelMaterial(&entry, material, stueck);
  return ok;
}

bool Y_PosTabMaterialErmittler::AddEntrySelbst(IPosTabEntry& entry, int anzahl) {
  const auto preis = entry.CreatePreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PosTabEntryPreis::Default());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
  const auto material = AlsMaterial(entry, entry.GetMenge().GetValue(), preis->GetUrEkPreis(), MontageArtVon(entry));
  const X_Int32& tage = entry.GetLieferInfo().GetLieferTage();
  if (IsModeSet(MitLieferTagen) && !tage.IsNull()) material->SetLieferTage(tage.GetValue());
  return AddEinzelMaterial(&entry, material.get(), anzahl);
}

// One piece at the price with its surcharges; the share of that which is installation is a record of its own.
bool Y_PosTabMaterialErmittler::AddKonstruktionSelbst(IPositionEntry& konstruktion, int anzahl) {
  const auto preis =
      Y_PositionsPreis::CreateOhneOptionen(konstruktion, Y_LumoAnsicht::Mandant(), Y_PositionsPreis::KalkLevel());
  if (!preis) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", konstruktion);
  Y_Currency einkauf = preis->GetEpUrEinkaufsPreisAnteilArtikel(), montage;
  // Here the installation share stays 0, so the whole amount becomes one record.
  if (IsModeSet(NurKalkuliertes)) {
    if (!AddKalkulierteZuschlaege(konstruktion, einkauf)) return false;
  } else {
    Y_Currency bezahlt = preis->GetEpEinkaufsPreisAnteilArtikel();
    montage = preis->GetEpMontageEinkaufsPreisAnteilArtikel();
    // All three sums must cover the same scopes, or the ratio below would be wrong.
    for (const auto zuschlaege : {Y_PreisBereich::VerrechneteZuschlaege, Y_PreisBereich::AuszuweisendeZuschlaege}) {
      einkauf += preis->GetEpAnteil(Y_PreisKomponente::UrEinkaufsPreis, zuschlaege);
      bezahlt += preis->GetEpAnteil(Y_PreisKomponente::EinkaufsPreis, zuschlaege);
      montage += preis->GetEpAnteil(Y_PreisKomponente::MontageEinkaufsPreis, zuschlaege);
    }
    // The installation share is scaled to the price before the typed one: with 1000 as that price,
    // 800 paid and 200 of it installation, 1000 * 200 / 800 = 250. A paid price of 0 would divide
    // by zero, so the share then stays as it is.
    if (bezahlt != einkauf && !bezahlt.IsZero())  // another price was typed, and the share is one of that
      montage = Y_Currency::FromDouble(einkauf.ToDouble() * montage.ToDouble() / bezahlt.ToDouble());
  }
  const auto add = [&](Y_Currency betrag, const Y_AtMontageArt& art) {
    return AddEinzelMaterial(&konstruktion, AlsMaterial(konstruktion, 1, betrag, art).get(), anzahl);
  };
  // The two records add up to the purchase price, in the example 750 and 250. A share of 0 gets no
  // record, and when the first one fails the second is not tried.
  return add(einkauf - montage, Y_AtMontageArt::OhneMontage()) &&
         (montage == Y_Currency() || add(montage, Y_AtMontageArt::Eigenmontage()));
}

bool Y_PosTabMaterialErmittler::AddKalkulierteZuschlaege(IPositionEntry& konstruktion, Y_Currency& preis) {
  for (IPosExtensionEntry* extension : *konstruktion.GetPosExtensionListe()) {
    if (extension->IsAnbauEntry() || !Y_PositionsPreis::Counts(*extension) ||
        !extension->GetPreisBasis().IstArtikelKalkulation())
      continue;
    const auto zuschlag = extension->CreatePreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PosTabEntryPreis::Default());
    // After a failure the amount holds only the surcharges so far; the caller then drops it.
    if (!zuschlag) return YFail(GetError(), L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", *extension);
    preis += zuschlag->GetGpUrEinkaufsPreisAnteilArtikel();
  }
  return true;
}

bool Y_PosTabMaterialErmittler::AddEinzelMaterial(IPosTabEntry*, const Y_Material* material, int anzahl) {
  // The caller's material may be destroyed after this call, since AddTo stores copies.
  return material && AddTo(material->IsMontageMaterial() ? m_montageMaterial : m_material, *material, anzahl);
}

bool Y_PosTabMaterialErmittler::AddTo(Y_MaterialListe& liste, const Y_Material& material, int anzahl) {
  // Fill materials are multiplied and sorted in as records of their own instead of being merged.
  if (material.GetMaterialFuellBase()) {
    auto scheibe = material.CreateCopy();
    scheibe->Multiply(anzahl);
    liste.AddSorted(std::move(scheibe));
    return true;
  }
  const Y_MaterialAluProfil* profil = material.GetMaterialAluProfil();
  if (!profil) return liste.AddMerged(material.CreateCopy(), anzahl);
  bool ok = true;
  // A profile goes in by its components, and a failure of one does not hold back the others.
  for (const Y_Material* teil : profil->GetAsMaterialListe()) ok &= liste.AddMerged(teil->CreateCopy(), anzahl);
  return ok;
}
