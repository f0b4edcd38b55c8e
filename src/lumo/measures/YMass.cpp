/*
 * Holds what the kinds of measures share: caption, value with unit, and a raster with its checks,
 * lookup mode and flags. InitByArtikelDimData fills them from master data and
 * UpdateZuordnungsDaten renews only the raster, while an import drops it; Snap fits a value to the
 * raster, and CreateValidator limits input by it. GetStartMenge and CreateValidator rely on
 * m_raster being sorted and in the unit of the measure. The concrete classes add kind and
 * dimension, and GetDimension supplies the keys and the default unit. ItemFields and Fields each
 * describe one format, exchange and archive, for both directions.
 */
#include "lumo/measures/YMass.h"

#include "lumo/measures/YMassArten.h"
#include "lumo/measures/YRasterMassCtrl.h"
#include "lumo/measures/YRasterMassValidator.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YRecord.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YQuendPrinting.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
const Y_MassDimension s_anzahl{
    L"anzahl", L"y_artikeldimanzahl", L"STOCKSVC_ANZAHL", L"DIM_ARTIKELMASS_ANZAHL", Y_EinheitId::Stueck, L"Stck", 1.0};
const Y_MassDimension s_breite{
    L"breite", L"y_artikeldimbreite", L"STOCKSVC_BREITE", L"DIM_ARTIKELMASS_BREITE", Y_EinheitId::Millimeter, L"mm",
    0.0};
const Y_MassDimension s_hoehe{
    L"hoehe", L"y_artikeldimhoehe", L"STOCKSVC_HOEHE", L"DIM_ARTIKELMASS_HOEHE", Y_EinheitId::Millimeter, L"mm", 0.0};
const Y_MassDimension s_tiefe{
    L"tiefe", L"y_artikeldimtiefe", L"STOCKSVC_TIEFE", L"DIM_ARTIKELMASS_TIEFE", Y_EinheitId::Millimeter, L"mm", 0.0};

const IEinheit* ReadEinheit(const Y_ExchangeItemClass& dimension, Y_Error& error) {
  Y_ID kid;
  Y_LStringW kurzBez;
  YReadValue(dimension, L"kid_einheit", kid);
  YReadValue(dimension, L"einheit_key", kurzBez);
  const IEinheit* einheit = YFindeEinheit(kid, kurzBez);
  if (!einheit) error.AddTailErrKey(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {kurzBez});
  return einheit;
}

template <class Mass>
std::unique_ptr<Y_Mass> CreateMass(const Y_ID& kid) {
  return std::make_unique<Mass>(kid);
}
// Names are matched in lower case against a table that is built at the first call, and an unknown
// name gives null. The measure has just its id here, so the caller adds the defaults or loads the
// fields.
std::unique_ptr<Y_Mass> CreateMass(const Y_LStringW& className, const Y_ID& kid) {
  static const std::map<Y_LStringW, std::unique_ptr<Y_Mass> (*)(const Y_ID&)> arten = {
#define Y_MASS(Kind, Dim) {Y_##Kind##Dim::StaticLowerClassName(), CreateMass<Y_##Kind##Dim>},
    Y_DIMENSIONEN(Y_MASS, EinzelMass) Y_DIMENSIONEN(Y_MASS, FormelMass) Y_DIMENSIONEN(Y_MASS, AufmassListenMass)
  };
#undef Y_MASS
  const auto art = arten.find(className.ToLower());
  return art == arten.end() ? nullptr : art->second(kid);
}
}  // namespace

// One record per dimension serves all three kinds, so keys and units cannot differ between a
// typed, a computed and a measured width.
const Y_MassDimension& Y_EinzelMassAnzahl::GetDimension() const { return s_anzahl; }
const Y_MassDimension& Y_FormelMassAnzahl::GetDimension() const { return s_anzahl; }
const Y_MassDimension& Y_AufmassListenMassAnzahl::GetDimension() const { return s_anzahl; }
const Y_MassDimension& Y_EinzelMassBreite::GetDimension() const { return s_breite; }
const Y_MassDimension& Y_FormelMassBreite::GetDimension() const { return s_breite; }
const Y_MassDimension& Y_AufmassListenMassBreite::GetDimension() const { return s_breite; }
const Y_MassDimension& Y_EinzelMassHoehe::GetDimension() const { return s_hoehe; }
const Y_MassDimension& Y_FormelMassHoehe::GetDimension() const { return s_hoehe; }
const Y_MassDimension& Y_AufmassListenMassHoehe::GetDimension() const { return s_hoehe; }
const Y_MassDimension& Y_EinzelMassTiefe::GetDimension() const { return s_tiefe; }
const Y_MassDimension& Y_FormelMassTiefe::GetDimension() const { return s_tiefe; }
const Y_MassDimension& Y_AufmassListenMassTiefe::GetDimension() const { return s_tiefe; }

// ---- Making measures

std::unique_ptr<IMass> Y_Mass::CreateMassByClassName(const Y_LStringW& className) {
  auto mass = CreateMass(className, Y_KidFactory::GetNewKid());
  // Runs after construction because it calls the virtual GetDimension, whose override a base class
  // constructor would not reach.
  if (mass) mass->InitDefaults();
  return mass;
}
std::unique_ptr<IMass> Y_Mass::CreateMassFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  // Takes only the class name, which stands before the fields. The id stays empty and the defaults
  // are left out, since Fields loads id, caption, value and unit.
  Y_LStringW className;
  className.LoadFromArchive(archive, info);
  return CreateMass(className, {});
}
std::unique_ptr<IMass> Y_Mass::CreateMassByStocksvcClassName(const Y_LStringW& className, bool liste, bool formel) {
// Y_ArtikelDimBreite with liste set leads to Y_AufmassListenMassBreite. Each match returns at
// once, so only an unknown name reaches the report below.
#define Y_DIM(Kind, Dim)                                                       \
  if (className.CompareNoCase(Y_ArtikelDim##Dim::StaticClassName()) == 0)      \
    return CreateMassByClassName(GetMassKindClassName(liste, formel) + L"" #Dim);
  Y_DIMENSIONEN(Y_DIM, )
#undef Y_DIM
  YReportError(L"STD_ERROR",
               {L"Y_ArtikelMenge::CreateMassByStocksvcClassName - unbekannter Klassenname; " + className});
  return nullptr;
}
Y_LStringW Y_Mass::GetMassKindClassName(bool liste, bool formel) {
  // CreateMass knows no class of such a name, so asking for a list of formulas gives null.
  if (formel) return liste ? Y_LStringW(L"Y_FormelListenMass") : L"Y_FormelMass";  // there are no lists of formulas
  return liste ? Y_LStringW(L"Y_AufmassListenMass") : L"Y_EinzelMass";
}

void Y_Mass::InitDefaults() {
  const Y_MassDimension& dimension = GetDimension();
  m_massText = YTextOf(dimension.textKey);
  m_menge.SetEinheit(YRequireEinheit(dimension.einheit, dimension.einheitKurzBez), true);
}

// ---- What it tells

Y_LStringW Y_Mass::GetMassStatusBildKey(bool angepasst, bool outOfRange) {
  return angepasst ? Y_LStringW(L"LUMO_MASSKORR") : outOfRange ? Y_LStringW(L"LUMO_MASSERR") : L"LEER_BILD";
}
const IEinheit* Y_Mass::FindeBasisEinheit(const IEinheit* einheit, Y_Error& error) {
  const IEinheit* basis = einheit ? einheit->GetBasisEinheit() : nullptr;
  if (!einheit) error.AddTailErrKey(L"ERF_ERR_MENGE_EINHEIT_MISSING");
  else if (!basis) error.AddTailErrKey(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {einheit->GetBasisEinheitKey()});
  return basis;
}
Y_Menge Y_Mass::GetStartMenge() const { return Y_Menge(m_raster.IsEmpty() ? 0.0 : m_raster.front(), GetEinheit()); }
Y_LStringW Y_Mass::GetEinheitKurzBez() const { return GetEinheit() ? GetEinheit()->GetKurzBez() : Y_LStringW(); }

bool Y_Mass::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const {
  const auto isMark = [&](const Y_LStringW& mark, const Y_LStringW& end) {
    return Y_FieldContainerItem::CompareKeys(mark, GetDimension().marke + end);
  };
  Y_LStringW head, rest;
  // A key that starts with the mark of this dimension is answered by asking again with the rest.
  // That call is virtual, so an override sees the rest before this method does. After a head with
  // _WERT the rest goes to the value with its unit, and any other head yields false.
  if (Y_FieldContainerItem::SplitKey(key, head, rest)) {
    if (isMark(head, {})) return FillFieldContainer(rest, item, info);
    if (!isMark(head, L"_WERT")) return false;
    Y_QuendPrinting::Y_UnitValue wert;
    wert.Set(m_menge);
    return wert.FillFieldContainer(rest, item, info);
  }
  if (isMark(key, L"_TEXT")) item.GetValue().SetStringValue(m_massText);
  else if (isMark(key, L"_FORMEL")) item.GetValue().SetStringValue(GetFormelText());
  else if (isMark(key, L"_EINHEIT") && GetEinheit()) item.GetValue().SetStringValue(GetEinheitKurzBez());
  else return false;
  return true;
}

std::unique_ptr<Y_Validator> Y_Mass::CreateValidator(wchar_t) const {
  if (!GetEinheit()) return nullptr;
  auto validator = std::make_unique<Y_RasterMassValidator>();
  validator->SetFormat(GetEinheit()->GetFormat());
  if (m_raster.IsEmpty()) return validator;
  // Front and back serve as bounds because the raster is sorted. With both checks, 100, 250 and
  // 400 limit the input to 100 up to 400; the single values are handed over only for exact access.
  if (m_checkMinimum) validator->SetBottomLimit(Y_NumberValidator::Inclusive, m_raster.front());
  if (m_checkMaximum) validator->SetTopLimit(Y_NumberValidator::Inclusive, m_raster.back());
  if (m_zugriff.IstExakt()) validator->SetRasterMasse(m_raster);
  return validator;
}

// ---- Changes

Y_Error Y_Mass::Snap(Y_Menge& menge, bool& angepasst, bool& outOfRange) const {
  // Cleared before the early return, so that flags from an earlier value do not outlive the
  // raster.
  angepasst = outOfRange = false;
  if (!HasRaster()) return {};
  Y_RasterMassCtrl raster(m_zugriff, m_checkMinimum, m_checkMaximum, m_raster);
  // A failed lookup is reported at once, but the hint goes back to the caller: SnapWert shows it,
  // SetMassDaten hands it on, and the formula measure drops it. As menge is a parameter, a raster
  // can also be tried on a copy.
  if (!raster.LookUpRaster(menge, angepasst, outOfRange)) YReportError(raster.GetError());
  return raster.GetHint();
}

void Y_Mass::SetToZeroValue() {
  m_menge.SetValue(Y_Menge::m_kZeroValue);
  // With the raster left in place, a later Snap could move the zero to a raster value.
  ResetMassZugriff();
}
void Y_Mass::ResetMassZugriff() {
  // The flags tell how the value relates to the raster and mean nothing without it. Value, unit
  // and caption stay.
  m_zugriff = Y_AtMassZugriff::None();
  m_checkMinimum = m_checkMaximum = m_angepasst = m_outOfRange = false;
  m_raster.RemoveAll();
}
bool Y_Mass::SetMassDaten(double, Y_Error&) { return YForbiddenCall(); }
bool Y_Mass::CopyFrom(const IMass* other) {
  // The cast gives null for a null pointer as well as for a class not derived from Y_Mass; then
  // nothing is copied.
  const auto* mass = dynamic_cast<const Y_Mass*>(other);
  if (mass) *this = *mass;
  return mass != nullptr;
}

// ---- Master data and foreign data

// How values are looked up: the raster holds the two bounds and the listed values, each once. False: reported, and all
// stays as it is.
bool Y_Mass::ReadZugriff(const Y_ExchangeItemClass& werte, Y_Error& error) {
  Y_AtMassZugriff zugriff = m_zugriff;
  bool checkMinimum, checkMaximum;
  Y_Real_Array<double> raster{0.0, 0.0};
  if (!YReadRequired(werte, L"masszugriff", zugriff, &error) ||
      !YReadRequired(werte, L"mincheck", checkMinimum, &error) ||
      !YReadRequired(werte, L"maxcheck", checkMaximum, &error) || !YReadRequired(werte, L"minmass", raster[0], &error))
    return false;
  const Y_ExchangeValue* const maximum = werte.GetItemValue(L"maxmass");
  // A maximum beyond 1e30 means that there is no upper bound, whatever maxcheck says. The second
  // slot then stays 0.
  if (maximum && maximum->GetType() == AT_DataType::Double && maximum->GetDoubleValue() > 1e30) checkMaximum = false;
  else if (!YReadRequired(werte, L"maxmass", raster[1], &error)) return false;
  // With a minimum of 500 and an endless maximum the slots hold 500 and 0. Raising the second to
  // 500 makes it a duplicate that vanishes below; otherwise 0 would be sorted to the front and
  // become the lower bound.
  if (checkMinimum && !checkMaximum) raster[1] = std::max(raster[0], raster[1]);  // of 0, or endless: none
  const Y_ExchangeItemSequence* liste = YRequiredSequence(werte, L"rastermassliste", &error);
  if (!liste) return false;
  for (const auto& element : *liste) {
    const Y_ExchangeItemClass* wert = element->GetExchangeItemClass();
    if (!wert || !YReadRequired(*wert, L"mass", raster.emplace_back(), &error)) return false;
  }
  const IEinheit* einheit = ReadEinheit(werte, NoError());  // an imported measure may have another
  // A raster in cm turns its 50 into 500 for a measure in mm. A failed conversion is not reported
  // here.
  for (double& wert : raster) Y_EinheitenUmrechner::ConvertDoubleValue(wert, einheit, GetEinheit(), NoError());
  // Sorting comes first, as std::unique removes only equal neighbours. The bounds 100 and 400 with
  // the listed values 250 and 400 end as 100, 250, 400.
  raster.Sort();
  raster.erase(std::unique(raster.begin(), raster.end()), raster.end());
  m_zugriff = zugriff;
  m_checkMinimum = checkMinimum;
  m_checkMaximum = checkMaximum;
  m_raster = std::move(raster);
  return true;
}

bool Y_Mass::InitByArtikelDimData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* werte = YItemClass(item);
    if (!werte) return false;
    const IEinheit* einheit = ReadEinheit(*werte, error);
    if (!einheit) return false;
    // Set before ReadZugriff, which converts the raster into this unit.
    m_menge.SetEinheit(einheit, true);
    return YReadRequired(*werte, L"masstext", m_massText, &error) && ReadZugriff(*werte, error);
  });
}

bool Y_Mass::InitByImportedData(const Y_ExchangeItem* item, Y_Error& error) {
  return YReadItem(item, error, [&] {
    const Y_ExchangeItemClass* werte = YItemClass(item);
    if (!werte || !Y_YappfwModulHelper::CheckXKeyPresence({L"mass_text", L"einheit"}, werte, error)) return false;
    Y_LStringW kurzBez;
    YReadValue(*werte, L"einheit", kurzBez);
    const IEinheit* einheit = YGetEinheitenServer().GetEntryByKurzBez(kurzBez);
    if (!einheit) return YFail(error, L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {kurzBez});
    m_menge.SetEinheit(einheit, true);
    YReadValue(*werte, L"mass_text", m_massText);
    // Drops a raster from before, whose numbers were meant in the previous unit, together with its
    // flags.
    ResetMassZugriff();
    return true;
  });
}

bool Y_Mass::UpdateZuordnungsDaten(const Y_ExchangeItem* item, Y_Error& error) {
  const Y_ExchangeItemClass* artikel = YItemClass(item);
  const Y_ExchangeItemSequence* dimensionen =
      artikel ? YRequiredSequence(*artikel, L"artikeldimliste", &error) : nullptr;
  if (!dimensionen) return false;
  // The article lists its dimensions, and the child with the key of this one supplies the raster.
  // Unit, caption and value are left alone, so it is up to the caller to fit the value anew.
  const auto dimension = std::find_if(dimensionen->begin(), dimensionen->end(),
                                      [&](const auto& child) { return child->Equals(GetDimension().artikelDimKey); });
  if (dimension == dimensionen->end()) return YFail(error, L"ERF_ERR_DIM_MISSING", {GetDimension().artikelDimKey});
  const Y_ExchangeItemClass* werte = YItemClass(dimension->get());
  return werte && ReadZugriff(*werte, error);
}

// ---- Exchange

namespace {
struct RasterFields {  // a sequence of numbered values
  Y_Real_Array<double>& raster;
  bool ToExchangeItem(Y_ExchangeNode* ziel, Y_ExchangeContainerInfo*) const {
    auto& sequenz = ziel->AddNew<Y_ExchangeItemSequence>(L"rastermasse");
    // The names raster0, raster1 and so on only number the values; reading goes by position.
    for (int i = 0; i < raster.Anzahl(); ++i) sequenz.AddItem(L"raster" + MakeString(i), raster[i]);
    return true;
  }
  bool FromExchangeItem(const Y_ExchangeItemClass* quelle, Y_ExchangeContainerInfo*) {
    const Y_ExchangeItemSequence* sequenz = YRequiredSequence(*quelle, L"rastermasse");
    if (!sequenz) return false;
    // Emptied only once the sequence is found. After that a null value ends the loop, and the
    // values before it remain.
    raster.RemoveAll();
    bool gelesen = true;
    for (int i = 0; gelesen && i < sequenz->GetCount(); ++i) {
      const Y_ExchangeValue* wert = sequenz->GetItemValueByIdx(i);
      if (wert && !wert->IsNull()) raster.AddTail(wert->Get<X_Double>().GetValue());
      else gelesen = YReportError(L"YAPPFW_ERR_MISSING_XVALUE", {L"raster" + MakeString(i)});
    }
    // The values may arrive in any order, but front and back are used as bounds.
    raster.Sort();
    return gelesen;
  }
};
}  // namespace

Y_EXCHANGE_OF_FIELDS(Y_Mass, ItemFields)

void Y_Mass::ItemFields(Y_Fields& f) {
  f.WriteOnly(L"id", m_kid);  // the measure keeps its own
  f(L"masstext", m_massText);
  f(L"menge_angepasst", m_angepasst);
  f(L"menge_outofrange", m_outOfRange);
  f(L"masszugriff", m_zugriff, f.IfSet | f.IfKnown);
  f(L"check_minimum", m_checkMinimum);
  f(L"check_maximum", m_checkMaximum);
  f(L"gesamtmenge", m_menge, f.Required | f.InClass);
  RasterFields raster{m_raster};
  f.Inline(raster);
}

// ---- Archive

int Y_Mass::ArchiveSize(Y_ArchiveInfo* info) const { return YArchiveSize(*this, info); }
Y_ARCHIVE_OF_FIELDS(Y_Mass, Fields)

void Y_Mass::Fields(Y_Fields& f) {
  // The fields have no names in the archive, so their order is the format. The numbers 2 and 3
  // below give the version from which a flag is stored; a further field needs a higher version and
  // its own number.
  f.Version(StaticClassName(), 3);
  f({}, m_kid);
  f({}, m_massText);
  f({}, m_angepasst, 2);
  f({}, m_outOfRange, 3);
  MengeFields(f, m_menge);
  Y_LStringW zugriff = m_zugriff.Get();
  f({}, zugriff);
  if (!zugriff.IsEmpty()) m_zugriff.Set(zugriff);  // a text that names none leaves it alone
  f({}, m_checkMinimum);
  f({}, m_checkMaximum);
  f({}, m_raster);
}
void Y_Mass::MengeFields(Y_Fields& f, Y_Menge& menge) {
  // The older layouts of single and formula measures use this too. Unit and value go through
  // locals, and menge is replaced only when loading has not failed, so a new value is not paired
  // with an old unit.
  const IEinheit* einheit = menge.GetEinheit();
  double wert = menge.GetValue();
  YEinheitFields(f, einheit);
  f({}, wert);
  if (f.IsLoading() && !f.HasFailed()) menge = Y_Menge(wert, einheit);
}
