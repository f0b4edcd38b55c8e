#include "lumo/settlement/YVariantenKonditionen.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/prices/YFehlenderPreis.h"
#include "lumo/settlement/YPosTabEntryPreisManager.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/trade/YKalkSchema.h"

namespace {
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

std::vector<const IPosExtensionEntry*> TeileVon(const Y_KonstruktionsEntry* konstruktion) {
  if (!konstruktion) return {};
  return {konstruktion->GetPosExtensionListe()->begin(), konstruktion->GetPosExtensionListe()->end()};
}

// What a part keeps when its window is drawn anew: its taxes, whether it is discounted, and what was typed beside them.
void TakeZuordnungen(IPosExtensionEntry& teil, const IPosExtensionEntry& vorbild) {
  using W = Y_PosTabEntryWerte;
  const auto take = [&](auto... wert) { ((teil.GetDaten().*wert = vorbild.GetDaten().*wert), ...); };
  take(&W::m_kundenRabattFaehig, &W::m_skontoFaehig);
  if (!teil.IsAnbauEntry()) return;
  take(&W::m_mwstKey, &W::m_mwst2Key, &W::m_reserveText, &W::m_warenGruppe, &W::m_provision, &W::m_erloeskonto,
       &W::m_fibuKostenStelle, &W::m_kurzBez, &W::m_artikelNrIntern, &W::m_sortKz, &W::m_notiz, &W::m_zukaufArtikel,
       &W::m_dienstleistung);
  if (vorbild.GetTextBasis().IstHandeingabe()) take(&W::m_textBasis, &W::m_langText);
}

// Which may be shown in another unit
void TakeGetippteMenge(Y_ArtikelMenge& menge, const Y_ArtikelMenge& wie) {
  Y_Menge getippte = menge.GetHandeingabeMenge();
  getippte.SetValue(wie.GetHandeingabeMenge());
  menge.SetHandeingabeMenge(getippte.GetValue());
}

// A purchase price that was agreed with the supplier, in proportion; the sales price stays.
void TakeEkAnpassung(Y_ArtikelPreis& preis, const Y_ArtikelPreis& wie) {
  const IPreisBasis* const basis = wie.GetPreisBasis();
  const IAuswerteBasis *const neue = preis.GetAuswerteBasis(), *const andere = wie.GetAuswerteBasis();
  if (!basis || !neue || !andere || !basis->GetAtPreisBasis().IstArtikelVKPreis() ||
      !basis->ContainsEkAnpassung(andere) || andere->GetUrEkPreis().IsZero() || !preis.CanChangeEkPreis())
    return;
  const double anteil =
      wie.GetKosten(s_mandant, Y_PreisKomponente::EinkaufsPreis).ToDouble() / andere->GetUrEkPreis().ToDouble();
  const Y_Preis neuer(neue->GetUrEkPreis().ToDouble() * anteil, preis.GetWaehrung(s_mandant));
  const bool nurMontage = !wie.GetKosten(s_mandant, Y_PreisKomponente::MontageEinkaufsPreis).IsZero();
  bool changed = false;
  Y_Error error;
  if (!preis.ChangeEkPreisTo(neuer, true, nurMontage, changed, error)) YReportError(error);
}

// What a formula makes of the price that was found holds for any size.
void TakeFormel(Y_ArtikelPreis& preis, const Y_ArtikelPreis& wie) {
  const IPreisBasis *const basis = preis.GetPreisBasis(), *const andere = wie.GetPreisBasis();
  if (!basis || !andere || basis->GetVkPreisFormel() == andere->GetVkPreisFormel()) return;
  auto neue = basis->CreateCopy(nullptr);
  if (neue->SetVerkaufsPreisFormel(andere->GetVkPreisFormel())) preis.ChangePreisBasisTo(std::move(neue));
}

// Out of the parts of another construction: the first that is what this one is. The colours of a window and of its
// shutter have the same number. Null: it has none.
const IPosExtensionEntry* TakeGleiches(std::vector<const IPosExtensionEntry*>& teile, const IPosExtensionEntry& teil) {
  const auto getAnbau = [](const IPosExtensionEntry& entry) {
    const Y_ZuschlagFaktorEntry* const zuschlag = entry.GetZuschlagFaktorEntry();
    return zuschlag ? zuschlag->GetAnbauRef() : X_Id();
  };
  const auto gleiches = std::ranges::find_if(teile, [&](const IPosExtensionEntry* eines) {
    return eines->ClassName() == teil.ClassName() && eines->GetArtikelNr() == teil.GetArtikelNr() &&
           getAnbau(*eines) == getAnbau(teil);
  });
  if (gleiches == teile.end()) return nullptr;
  const IPosExtensionEntry* const gefunden = *gleiches;
  teile.erase(gleiches);
  return gefunden;
}

// A typed price holds for a part of the variant that would cost the same as that of its window. Where both had none,
// the typed one stands in the bases of the window's. What only the variant has for nothing stays free.
bool IsPreisVon(const IPosTabEntry& teil, const IPosTabEntry& vorbild) {
  const Y_Currency preis = vorbild.GetArtikelPreis().GetSichtbarenVkPreis();
  if (teil.GetArtikelPreis().GetSichtbarenVkPreis() == preis) return true;
  if (YFehltPreis(teil)) return YFehltPreis(vorbild);
  const IAuswerteBasis* const eine = teil.GetArtikelPreis().GetAuswerteBasis();
  const IAuswerteBasis* const andere = vorbild.GetArtikelPreis().GetAuswerteBasis();
  if (!eine || !andere || eine->IsEqual(andere)) return eine && andere;
  if (!eine->CanBeSetByArtkelPreis()) return false;
  const auto getippt = eine->CreateCopy(nullptr);
  return getippt->SetAuswertBasisDatenByArtkelPreis(preis, teil.IsMontageArtikel()) && getippt->IsEqual(andere);
}

// The working times that somebody has typed, and the pieces that the workplaces are set up for: the module knows
// neither.
void TakeGetippteZeiten(IPosTabEntry& entry, const IPosTabEntry& wie) {
  const auto istGetippt = std::not_fn(std::mem_fn(&Y_EinzelZeit::IsAusTechnik));
  Y_ArtikelZeit& zeit = entry.GetDaten().m_artikelZeit;
  zeit.StartMultipleOperations();
  zeit.SetRuestZeitMenge(wie.GetArtikelZeit().GetRuestZeitMenge(), NoError());  // a lost workplace keeps its factor
  std::erase_if(zeit.GetEinzelZeiten(), istGetippt);
  std::ranges::copy_if(wie.GetArtikelZeit().GetEinzelZeiten(), std::back_inserter(zeit.GetEinzelZeiten()), istGetippt);
  zeit.EndMultipleOperations();
}

void TakeRabatte(Y_ArtikelPreis& preis, const Y_ArtikelPreis& wie, const Y_KonstruktionsEntry& basis) {
  bool changed = false;
  preis.ChangeRabattProzentInternTo(s_mandant, wie.GetRabattProzentIntern(s_mandant), changed);
  Y_PosTabEntryPreisManager::TakeVereinbartenRabatt(preis, wie, basis);
}

// schema: of the document; null: none
void TakeTeilKonditionen(IPosExtensionEntry& teil, const IPosExtensionEntry& vorbild, const Y_KonstruktionsEntry& basis,
                         const Y_KalkSchema* schema) {
  teil.SetStueck(vorbild.GetStueck());
  TakeGetippteZeiten(teil, vorbild);
  TakeZuordnungen(teil, vorbild);
  if (Y_ZuschlagFaktorEntry* const zuschlag = teil.GetZuschlagFaktorEntry())
    zuschlag->TakeEigenes(*vorbild.GetZuschlagFaktorEntry());
  else TakeGetippteMenge(teil.GetDaten().m_artikelMenge, vorbild.GetArtikelMenge());
  teil.SetPreisBasis(vorbild.GetPreisBasis().Get());
  if (schema) teil.ApplyKalkSchema(*schema);
  teil.SetPreisDarstellung(vorbild.GetPreisDarst().Get());

  Y_ArtikelPreis& preis = teil.GetDaten().m_artikelPreis;
  const Y_ArtikelPreis& wie = vorbild.GetArtikelPreis();
  TakeFormel(preis, wie);
  TakeEkAnpassung(preis, wie);
  // The group that it had from its window may have been another when that was drawn.
  if (teil.UseFensterRabattierung()) preis.SetStocksvcRabGruppe(wie.GetStocksvcRabGruppe());
  TakeRabatte(preis, wie, basis);
  if (bool changed = false; IsPreisVon(teil, vorbild))
    preis.ChangeVerkaufsPreisTo(s_mandant, wie.GetVkBasisPreis(s_mandant), changed);
}
}  // namespace

void YTakeKonditionen(const Y_KonstruktionsEntry& basis, Y_KonstruktionsEntry& variante,
                      const Y_KonstruktionsEntry* bisherige) {
  Y_ArtikelPreis& preisOhneTeile = variante.GetDaten().m_artikelPreis;
  TakeGetippteZeiten(variante, basis);
  TakeFormel(preisOhneTeile, basis.GetArtikelPreis());
  TakeEkAnpassung(preisOhneTeile, basis.GetArtikelPreis());
  TakeRabatte(preisOhneTeile, basis.GetArtikelPreis(), basis);
  Y_KalkSchema schema;
  const bool mitSchema = basis.GetKalkulationsSchema(schema);
  std::vector<const IPosExtensionEntry*> vorbilder = TeileVon(&basis), vorige = TeileVon(bisherige);
  for (IPosExtensionEntry* const teil : *variante.GetPosExtensionListe()) {
    const IPosExtensionEntry* const vorbild = TakeGleiches(vorbilder, *teil);
    const IPosExtensionEntry* const voriges = TakeGleiches(vorige, *teil);
    if (vorbild) {
      TakeTeilKonditionen(*teil, *vorbild, basis, mitSchema ? &schema : nullptr);
      continue;
    }
    Y_ArtikelPreis& preis = teil->GetDaten().m_artikelPreis;
    if (teil->UseFensterRabattierung())
      Y_PosTabEntryPreisManager::TakeVereinbartenRabatt(preis, basis.GetArtikelPreis(), basis);
    bool changed = false;
    if (voriges)
      preis.ChangeRabattProzentInternTo(s_mandant, voriges->GetArtikelPreis().GetRabattProzentIntern(s_mandant),
                                        changed);
  }
}

void YRabattiereEigeneTeile(const Y_KonstruktionsEntry& basis, Y_KonstruktionsEntry& variante, double faktor) {
  std::vector<const IPosExtensionEntry*> vorbilder = TeileVon(&basis);
  for (IPosExtensionEntry* const teil : *variante.GetPosExtensionListe()) {
    if (TakeGleiches(vorbilder, *teil)) continue;
    Y_ArtikelPreis& preis = teil->GetDaten().m_artikelPreis;
    bool changed = false;
    preis.ChangeRabattProzentInternTo(s_mandant, 100 - (100 - preis.GetRabattProzentIntern(s_mandant)) * faktor,
                                      changed);
  }
}
