/*
 * Writes an article price to an exchange item, restores it from one, and builds it from position
 * data that other systems send. Writing and restoring go through the same field functions, where f
 * decides the direction, so that both sides agree on the keys. The two bases are stored as a class
 * name beside a sub item, since reading has to create the right class before it can fill it.
 * Import picks its way by the sent mode; each way sets the discounting first, then puts in a
 * basis, and then sets the sent price over what the basis yields.
 */
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/pricebases/YAuswerteBasis.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/prices/YArtikelPreis.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YError.h"
#include "platform/core/YRecord.h"

namespace {
constexpr Y_LStringW s_vereinbarter = L"artikelpreiskorrigiert";  // the article price before rounding

// The keys of the partner's side begin with "gp".
void Fields(Y_Fields& f, Y_PreisKette& kette, const Y_LStringW& seite = {}) {
  // For amounts of money, which are rounded when loaded. KorrArtikelPreis goes through f directly
  // instead, because it has to keep its further places: 21.674 stays 21.674 there, while the
  // article price beside it is 21.67.
  const auto betrag = [&](const Y_LStringW& key, Y_Currency& wert) {
    f(seite + key, wert);
    if (f.IsLoading()) wert = kette.AlsPreis(wert);  // rounded for its currency
  };
  f(seite + L"rabattprozentintern", kette.RabattProzentIntern);
  f(seite + L"rabattprozentextern", kette.RabattProzentExtern);
  f(seite + s_vereinbarter, kette.KorrArtikelPreis);
  betrag(L"verkaufspreis", kette.VkBasisPreis);
  betrag(L"rabattbetragintern", kette.RabattBetragIntern);
  betrag(L"grundpreis", kette.GrundPreis);
  betrag(L"rabattbetragextern", kette.RabattBetragExtern);
  betrag(L"artikelpreis", kette.ArtikelPreis);
  // Emptied before reading: the key is written just for a value that is not null, so a record
  // without it must not leave an older value standing.
  if (f.IsLoading()) kette.KorrGrundPreis = {};
  if (f.IsLoading() || !kette.KorrGrundPreis.IsNull()) f(seite + L"grundpreiskorrigiert", kette.KorrGrundPreis);
  // Needs the article price loaded above. A record that has this one but no exact price gets the
  // rounded one as its exact price, so 21.67 becomes 21.67 in both.
  if (f.IsLoading() && f.Has(seite + L"artikelpreis") && f.GetText(seite + s_vereinbarter).IsEmpty())  // set as it is
    kette.KorrArtikelPreis = kette.ArtikelPreis.ToDouble();
}

// The list price and the flag hang on the purchase price: without a typed EkPreis neither of them
// is written. When loading, every key is asked for.
void Fields(Y_Fields& f, Y_ArtikelPreis::Getipptes& getippt) {  // most prices have none
  if (f.IsLoading() || !getippt.EkPreis.IsNull()) {
    f(L"getippterekpreis", getippt.EkPreis);
    f(L"getippterlistenpreis", getippt.ListenPreis);
    f(L"getipptnurmontage", getippt.NurMontage);
  }
  if (f.IsLoading() || !getippt.VkPreis.IsNull()) f(L"getipptervkpreis", getippt.VkPreis);
  if (f.IsLoading() || !getippt.Formeln.empty()) f(L"getippteformeln", getippt.Formeln);
}

// Stores the class name under the key with "typ" added and the object under the key itself.
// Without a basis neither is written, which ReadBasen accepts for the evaluation basis but not for
// the price basis.
template <class Basis>
void AddBasis(Y_ExchangeItemClass& ziel, const Y_LStringW& key, const Basis* basis, Y_ExchangeContainerInfo* info) {
  if (!basis) return;
  ziel.AddItem(key + L"typ", basis->ClassName());
  YAddObject(ziel, key, *basis, info);
}

// Creates the object by its class name, then lets it fill itself. Null stands for every failure
// alike: no sub item, no object for the name, or data that it could not read. A half-filled basis
// is destroyed here and never reaches the caller.
template <class Basis>
std::unique_ptr<Basis> ReadBasis(const Y_ExchangeItemClass& quelle, const Y_LStringW& key, const Y_LStringW& className,
                                 Y_ExchangeContainerInfo* info, const Y_Waehrung* waehrung,
                                 std::unique_ptr<Basis> (*create)(const Y_LStringW&, const Y_Waehrung*)) {
  const Y_ExchangeItemClass* const daten = YRequiredClass(quelle, key);
  std::unique_ptr<Basis> basis = daten ? create(className, waehrung) : nullptr;
  return basis && basis->FromExchangeItem(daten, info) ? std::move(basis) : nullptr;
}
}  // namespace

void Y_ArtikelPreis::RabattFields(Y_Fields& f) {
  f(L"rabattgruppestocksvcid", m_stocksvcRabGruppe);
  f(L"rabattgruppeid", m_rabattGruppenId);
  f(L"rabattgruppe", m_rabattGruppe);
  f(L"rabattbasis", m_rabattBasis, f.IfSet | f.IfKnown);
}

// Without a price basis nothing is written and the result is false, for ReadBasen would refuse
// such a record.
bool Y_ArtikelPreis::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return m_preisBasis && Y_Fields::Write(item, info, *this, [&](Y_ArtikelPreis& preis, Y_Fields& f) {
           preis.RabattFields(f);
           AddBasis(*YItemClass(item), L"preisbasis", m_preisBasis.get(), info);
           AddBasis(*YItemClass(item), L"auswertbasis", m_auswerteBasis.get(), info);
           // Copies, because the field functions take references that they could also load into,
           // and writing must leave the price as it is.
           Y_PreisKette gp = GetGespeicherte(Y_LumoAnsicht::Gp()), mandant = GetGespeicherte(Y_LumoAnsicht::Mandant());
           ::Fields(f, gp, L"gp");
           ::Fields(f, mandant);
           Getipptes getippt = GetGetipptes();
           ::Fields(f, getippt);
         });
}

bool Y_ArtikelPreis::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return Y_Fields::Read(item, info, *this, [&](Y_ArtikelPreis& preis, Y_Fields& f) {
    // The bases come first: if they cannot be read, the chains, the discount group and the typed
    // values have not been touched yet.
    if (!preis.ReadBasen(*YItemClass(item), info)) return f.Fail();
    preis.RabattFields(f);
    ::Fields(f, preis.m_gp, L"gp");
    ::Fields(f, preis.m_mandant);
    Getipptes getippt;
    ::Fields(f, getippt);
    preis.SetGetipptes(getippt);
    preis.HideGeladene();
  });
}

// Both are there before the old ones go: a price without its basis is lost.
bool Y_ArtikelPreis::ReadBasen(const Y_ExchangeItemClass& quelle, Y_ExchangeContainerInfo* info) {
  Y_LStringW art, auswerteArt;
  if (!YReadRequired(quelle, L"preisbasistyp", art)) return false;
  auto preisBasis =
      ReadBasis(quelle, L"preisbasis", art, info, m_mandant.Waehrung, Y_PreisBasis::CreatePreisBasisByClassName);
  if (!preisBasis) return false;
  std::unique_ptr<IAuswerteBasis> auswerteBasis;
  // A missing type means that there is no evaluation basis, and the present one is then replaced
  // by none. A type that is given but cannot be read fails the whole price.
  if (YReadValue(quelle, L"auswertbasistyp", auswerteArt)) {
    auswerteBasis = ReadBasis(quelle, L"auswertbasis", auswerteArt, info, m_mandant.Waehrung,
                              Y_AuswerteBasis::CreateAuswerteBasisByClassName);
    if (!auswerteBasis) return false;
  }
  m_preisBasis = std::move(preisBasis);
  SetAuswerteBasis(std::move(auswerteBasis));
  return true;
}

// ---- Positions of other systems, with amounts in the company's currency

namespace {
// All that is missing is reported. So is what is no amount: it is not zero.
bool ReadBetraege(const Y_ExchangeItemClass& daten, std::initializer_list<std::pair<Y_LStringW, Y_Currency*>> betraege,
                  Y_Error& error) {
  const Y_ErrorHandlerCookie cookie(error);
  bool vollstaendig = true;
  // The &= goes on reading after a failure, where && would stop at the first missing amount and
  // leave the others unreported.
  for (const auto& [key, betrag] : betraege) vollstaendig &= YReadRequired(daten, key, *betrag, &error);
  return vollstaendig;
}

// To its last place, also where that is no round unit price: a total was agreed, or comes of many pieces.
void TakeGesendeten(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& daten, Y_Currency gesendeter) {
  // The sent amount is the default and gives way to an exact price if one was sent: 21.67 with an
  // exact 21.674 gives 21.674, without it 21.67.
  double genau = gesendeter.ToDouble();
  YReadValue(daten, s_vereinbarter, genau);
  bool changed = false;
  preis.ChangeArtikelPreisTo(Y_LumoAnsicht::Mandant(), genau, changed);
}
}  // namespace

// The mode is compared without regard to case, so "webshop" is taken like "WEBSHOP". An unknown
// mode fails and is named in the error.
bool Y_ArtikelPreis::InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* const daten = YItemClass(item);
  Y_LStringW modus;
  if (!daten || !YReadRequired(*daten, L"preismodus", modus, &error)) return false;
  const auto istModus = [&](const Y_LStringW& name) { return modus.CompareNoCase(name) == 0; };
  if (istModus(L"LV") || istModus(L"BESTELLUNG")) return InitByBestellung(*daten, error);
  if (istModus(L"WEBSHOP")) return InitByWebshop(*daten, error);
  if (istModus(L"AUSTAUSCH")) return InitByAustausch(*daten, error);
  return YFail(error, L"STD_ERROR", {L"unknown pricemode: " + modus});
}

// Positions have a price of their own; what belongs to one says how it is shown.
bool Y_ArtikelPreis::ReadPreisDarst(const Y_ExchangeItemClass& daten, Y_AtZubehoerPreisDarst& darstellung,
                                    Y_Error& error) const {
  // Required just of an observed entry that is no position. A price without an observer is treated
  // like a position.
  if (m_observer && !m_observer->IsPosition()) return YReadRequired(daten, L"preis_darst", darstellung, &error);
  darstellung = Y_AtZubehoerPreisDarst::EinzelPreis();
  return true;
}

// The sent price becomes a basis entered by hand, without discounts. The price is set again after
// the change of basis, so that the exact value has the last word.
bool Y_ArtikelPreis::InitByBestellung(const Y_ExchangeItemClass& daten, Y_Error& error) {
  Y_Currency preis;
  Y_AtZubehoerPreisDarst darstellung;
  const bool mitPreis = ReadBetraege(daten, {{L"a_preis", &preis}}, error);
  // The display is asked for before mitPreis is tested, so that both are reported when both are
  // missing.
  if (!ReadPreisDarst(daten, darstellung, error) || !mitPreis) return false;
  SetRabattierung(Y_AtRabattBasis::KeineRabattierung());
  const bool erfolg = ChangePreisBasisTo(
      std::make_unique<Y_HandeingabePreisBasis>(m_mandant.Waehrung, darstellung, X_Currency(), preis, preis));
  TakeGesendeten(*this, daten, preis);
  return erfolg;
}

// Here the price becomes the sales price of its own kind of basis. That one takes no display, so
// none is asked for.
bool Y_ArtikelPreis::InitByWebshop(const Y_ExchangeItemClass& daten, Y_Error& error) {
  Y_Currency preis;
  if (!ReadBetraege(daten, {{L"a_preis", &preis}}, error)) return false;
  SetRabattierung(Y_AtRabattBasis::KeineRabattierung());
  auto basis = std::make_unique<Y_VerkaufsPreisBasis>(m_mandant.Waehrung);
  basis->SetVkPreis(preis);
  const bool erfolg = ChangePreisBasisTo(std::move(basis));
  TakeGesendeten(*this, daten, preis);
  return erfolg;
}

bool Y_ArtikelPreis::InitByAustausch(const Y_ExchangeItemClass& daten, Y_Error& error) {
  Y_Currency grundPreis, rabatt, rabattIntern;  // the last one must be there, but does not count
  Y_LStringW art;
  Y_AtZubehoerPreisDarst darstellung;
  const bool mitPreis = ReadBetraege(
      daten, {{L"grd_preis", &grundPreis}, {L"rab_betrag", &rabatt}, {L"rab_int_betrag", &rabattIntern}}, error);
  // Kept in a flag of its own and tested later, so that a missing kind of basis is reported
  // together with missing amounts.
  const bool mitArt = YReadRequired(daten, L"preisbasis_art", art, &error);
  if (!ReadPreisDarst(daten, darstellung, error) || !mitArt || !mitPreis) return false;
  SetRabattierung(Y_AtRabattBasis::Handeingabe());
  std::unique_ptr<IPreisBasis> basis = Y_PreisBasis::CreatePreisBasisByClassName(art, m_mandant.Waehrung);
  if (!basis) return false;

  // The basis has to read its data before the next step moves it into the price. From there on the
  // steps use &=, so that a failed one does not keep the following ones from running.
  bool changed = false, erfolg = basis->SetPreisBasisDatenByImported(&daten, error);
  erfolg &= ChangePreisBasisTo(std::move(basis));
  erfolg &= ChangeVerkaufsPreisTo(Y_LumoAnsicht::Mandant(), grundPreis, changed);
  HandOverVkPreis();
  // A base price of zero has no percentage and would be a division by zero. Otherwise 15 off 120
  // gives 15 * 100 / 120 = 12.5 percent.
  if (!grundPreis.IsZero())
    erfolg &=
        ChangeRabattProzentExternTo(Y_LumoAnsicht::Mandant(), rabatt.ToDouble() * 100 / grundPreis.ToDouble(), changed);
  // Sets the difference itself, as a percentage need not hit it: 10 off 30 is 33.33... percent,
  // but the price has to be 20.
  TakeGesendeten(*this, daten, grundPreis - rabatt);
  // Stands left of && so that the display is set even when an earlier step has failed.
  return ChangePreisDarstTo(darstellung) && erfolg;  // last: a hidden price would take neither
}
