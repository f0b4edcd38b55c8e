/*
 * Calculates the sales price of an article or a construction by surcharges and reports yields and
 * rates, with other figures while a side is hidden. The amounts come from the calculator of the
 * base class; this code supplies the rates of the last two stages. Constructors set the purchase
 * prices or the material before Init or InitFremd, since these calculate at once. A refresh
 * adjusts the prices of the evaluation and passes them to SetEinkauf, which calculates again.
 */
#include "lumo/pricebases/YKalkPreisBasis.h"

#include <numeric>

#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/pricebases/YPreisBasisFields.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YPercent.h"
#include "platform/trade/YKalkSchema.h"

// ApplyKalkSchema calls this override before it calculates, so the rates of all three stages are
// replaced together.
void Y_KalkPreisBasis::TakeZuschlaege(const Y_KalkSchema& schema) {
  Y_KalkulierendePreisBasis::TakeZuschlaege(schema);
  Take(m_selbstKostenSaetze, schema.GetSelbstKstZuschlagSaetze());
  Take(m_verkaufsSaetze, schema.GetVerkaufsPreisZuschlagSaetze());
}

// ---- Amounts and rates

Y_Currency Y_KalkPreisBasis::GetErtrag(Ertrag ertrag, Ertrag ohneVk) const {
  // A hidden purchase side is checked first and gives zero, whatever the state of the sales price.
  // Otherwise one of the two member functions is called on the calculator, ohneVk while the sales
  // price is hidden.
  if (IsEkUnterdrueckt()) return {};
  return (GetRechner().*(IsVkUnterdrueckt() ? ohneVk : ertrag))();
}
Y_Currency Y_KalkPreisBasis::GetGewinn() const {
  return GetErtrag(&Y_ArtikelKalkulierer::GetGewinnKalk, &Y_ArtikelKalkulierer::GetGewinnKalkZeroVK);
}
Y_Currency Y_KalkPreisBasis::GetKalkDB() const {
  return GetErtrag(&Y_ArtikelKalkulierer::GetKalkDB, &Y_ArtikelKalkulierer::GetKalkDBZeroVK);
}
Y_Currency Y_KalkPreisBasis::GetKalkDBjeStunde() const {
  return GetErtrag(&Y_ArtikelKalkulierer::GetKalkDBjeStunde, &Y_ArtikelKalkulierer::GetKalkDBjeStundeZeroVK);
}

double Y_KalkPreisBasis::GetSelbstKostenZuschlagSatz() const {
  // A surcharge of -100 percent takes the whole cost price away: 80 less 80 leaves 0. With both
  // sides hidden the plain sum of the rates is returned.
  if (IsVkUnterdrueckt() && !IsEkUnterdrueckt()) return -100.0;
  return std::accumulate(m_selbstKostenSaetze.begin(), m_selbstKostenSaetze.end(), 0.0);
}
double Y_KalkPreisBasis::GetEVPZuschlagsSatz() const {
  double summe = 0;
  // A sales rate is a part of the price that contains it, so it is converted before it is added:
  // 20 percent of the price are 25 percent on the costs below it.
  for (const double satz : m_verkaufsSaetze) summe += Y_Percent(satz).GetValueInverted();
  return summe;
}
Y_Real_Array<> Y_KalkPreisBasis::GetSelbstKstZuschlagSaetze() const {
  Y_Real_Array<> saetze = m_selbstKostenSaetze;
  // The -100 is spread evenly so that the number of rates stays the same: four become -25 each. An
  // empty list stays empty.
  if (IsVkUnterdrueckt()) std::fill(saetze.begin(), saetze.end(), -100.0 / double(saetze.size()));
  return saetze;
}
// Supplies AddEinzelZuschlaege with the rates behind the total of a stage; the base class answers
// for the production stage.
Y_Real_Array<> Y_KalkPreisBasis::GetSaetze(Y_Kosten stufe) const {
  return stufe == Y_Kosten::SelbstKostenZuschlag ? GetSelbstKstZuschlagSaetze()
         : stufe == Y_Kosten::VerkaufsZuschlag   ? m_verkaufsSaetze
                                                 : Y_KalkulierendePreisBasis::GetSaetze(stufe);
}

// ---- Refresh

bool Y_KalkPreisBasis::UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update,
                                                             IAuswerteBasis* auswertung) {
  // Each material has overheads of its own in the scheme: with a list of them, the price manager makes a new basis.
  if (!entry || !auswertung || auswertung->DependsOnMaterial()) return false;
  const Y_MultiState grund(update);
  // In all other cases the evaluation is asked for its prices without a load. A failed load ends
  // with true and leaves prices and waste rate as they were.
  if (grund.IsStateSet(NeueAuswertung) || auswertung->DependsOnVermassung()) {
    // Only the waste is read here. The evaluation has then looked its prices up, and is asked for them below.
    Y_MaterialPreise material;
    Y_FremdSystemPreise fremdPreise;
    double verschnittSatz = 0;
    if (!Load([&](Y_Error& error) {
          return auswertung->LoadKalkPreisBasisData(entry, material, fremdPreise, verschnittSatz, error);
        }))
      return true;
    if (grund.IsStateSet(NeuePreisTabelle)) m_verschnittSatz = verschnittSatz;  // else that of the user
  }
  // Local copies, because DetermineSonderPreise changes them in place.
  Y_Currency preis = auswertung->GetUrEkPreis(), montage = auswertung->GetMontageUrEkPreis();
  // Without the prices of the object a construction keeps its old ones. An article shows the error at its price.
  if (!DetermineSonderPreise(*entry, preis, montage) && m_materialArt == Material::Liste) return false;
  // Both prices come from the evaluation now, so no adjustment by the user is left to be marked.
  m_ekAnpassung = false;
  return SetEinkauf(preis, montage);  // false: the price would stay that of the old costs
}

// ---- Article and construction

Y_ArtikelKalkPreisBasis::Y_ArtikelKalkPreisBasis(const Y_Waehrung* waehrung)
    : Y_KalkPreisBasis(Material::EinPreis, waehrung) {}
Y_ArtikelKalkPreisBasis::Y_ArtikelKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                                 const Y_MaterialPreisArtikel& material,
                                                 const Y_FremdSystemPreise& preise, double verschnittSatz)
    : Y_ArtikelKalkPreisBasis(waehrung) {
  // Has to precede InitFremd, which copies the purchase prices into the overhead entries that the
  // chain starts from. The same holds for Init in the next constructor.
  SetEkPreise(material.Preis(), material.MontagePreis());
  InitFremd(darstellung, verschnittSatz, preise, preise.GetVerkaufsPreis());
}
Y_ArtikelKalkPreisBasis::Y_ArtikelKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                                 const Y_MaterialPreisArtikel& material, double verschnittSatz,
                                                 const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema)
    : Y_ArtikelKalkPreisBasis(waehrung) {
  SetEkPreise(material.Preis(), material.MontagePreis());
  Init(darstellung, verschnittSatz, zeit, schema);
}

void Y_ArtikelKalkPreisBasis::Fields(Y_PreisBasisFields& f) {
  // Version 1 holds the chain fields directly instead of the inner block. Data of versions 1 to 3
  // are calculated again, after all inputs have been read.
  const int version = f.Version(StaticClassName(), 4);
  if (version == 1) KettenFelder(f, 1);  // the fields of the first calculation, without a head
  else f.Inner([this](Y_PreisBasisFields& inner) { Y_KalkPreisBasis::Fields(inner); });
  if (version >= 1 && version < 4) KalkuliereArtikelPreis();
}

Y_KonstruktionsKalkPreisBasis::Y_KonstruktionsKalkPreisBasis(const Y_Waehrung* waehrung)
    : Y_KalkPreisBasis(Material::Liste, waehrung) {}
Y_KonstruktionsKalkPreisBasis::Y_KonstruktionsKalkPreisBasis(const Y_Waehrung* waehrung,
                                                             const Y_AtZubehoerPreisDarst& darstellung,
                                                             const Y_MaterialPreise& material,
                                                             const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema)
    : Y_KonstruktionsKalkPreisBasis(waehrung) {
  // ApplyKalkSchema makes one overhead entry for each material, so the list must stand before
  // Init. The waste rate is zero because the waste is part of each material's own price.
  SetMaterial(material);
  Init(darstellung, 0.0, zeit, schema);
}

void Y_KonstruktionsKalkPreisBasis::Fields(Y_PreisBasisFields& f) {
  f.Inner([this](Y_PreisBasisFields& inner) { Y_KalkPreisBasis::Fields(inner); });
  // Here the inner block stands before the version, the other way round than for the article. This
  // order is that of the stored data.
  const int version = f.Version(StaticClassName(), 3);
  if (version == 1) {  // a block without use today
    // Read only to get past it: a flag and, if that is set, the bytes. Without this the material
    // list would be looked for in the wrong place.
    bool vorhanden = false;
    Y_ObjArray<std::uint8_t> block;
    f({}, vorhanden);
    if (vorhanden) f({}, block);
  }
  f(L"materialpreise", m_material, 2);
  if (version >= 1 && version < 3) KalkuliereArtikelPreis();
}
