#include "lumo/measures/YArtikelMenge.h"
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YFormelMass.h"
#include "lumo/measures/YGesamtMengenErmittler.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YAtArtikelArt.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/core/YArchive.h"
#include "platform/core/YDouble.h"
#include "platform/core/YMultiState.h"
#include "platform/core/YRecord.h"
#include "platform/trade/IRunder.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"

// The steps that the kinds of master data share. Each answers false when it has reported what is missing.
struct Y_ArtikelMenge::Stammdaten {
  Stammdaten(Y_ArtikelMenge& ziel, Y_ExchangeItem* item, Y_Error& fehler)
      : menge(ziel), daten(YItemClass(item)), error(fehler) {}
  explicit operator bool() const { return daten; }

  template <class T>
  bool Lies(const Y_LStringW& key, T& wert) const {
    return YReadValue(*daten, key, wert);
  }
  template <class T>
  bool Require(const Y_LStringW& key, T& wert) const {
    return YReadRequired(*daten, key, wert, &error);
  }
  bool Fehlt(const Y_LStringW& meldung, const Y_LStringW& key) const { return YFail(error, meldung, {key}); }

  // The formulas that follow are written with the user's decimal separator.
  bool Vermassungsart() const {
    if (!Require(L"vermassungsart", menge.m_vermassungsArt)) return false;
    DezimalTrenner();
    return true;
  }
  void DezimalTrenner() const { menge.m_formel.ChangeDecSep(Y_FormelText::GetStdDecimalSeparator()); }

  bool Einheit(std::initializer_list<Y_LStringW> keys) const {  // by the first of them that has a value
    Y_ID kid;
    if (std::ranges::none_of(keys, [&](const Y_LStringW& key) { return Lies(key, kid); }))
      return Fehlt(L"YAPPFW_ERR_MISSING_XVALUE", *keys.begin());
    const IEinheit* const einheit = YGetEinheitenServer().GetEntry(kid);
    if (einheit) menge.SetEinheiten(einheit, true);
    else error.AddTailDetailErrKey(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {kid.ToString()});
    return einheit != nullptr;
  }

  bool Betrag(const Y_LStringW& key, Y_Menge& ziel) const {
    double wert = 0.0;
    Y_ID kid;  // of the article's unit; an imported line may count in another
    const bool vorhanden = Lies(key, wert);
    Lies(L"kid_einheit", kid);
    if (vorhanden) ziel.SetValue(wert, YGetEinheitenServer().GetEntry(kid));
    return vorhanden;
  }
  bool MindestMenge() const { return Betrag(L"mindestmenge", menge.m_mindestMenge); }
  bool StartMenge(const Y_LStringW& key = L"startmenge") const {  // false, not reported: there is none
    double wert = 0.0;
    const bool vorhanden = Lies(key, wert) && Y_Currency::IsAmount(wert);  // what no price can count would be free
    if (vorhanden) menge.SetHandeingabeMenge(wert);
    return vorhanden;
  }

  bool Basis(const Y_LStringW& key, const Y_AtMengenBasis& sonst, bool forced) const {  // false: there is none
    bool bilden = false;
    const bool vorhanden = Lies(key, bilden);
    if (vorhanden) menge.SetMengenBasisIntern(bilden ? Y_AtMengenBasis::TeilMengen() : sonst, forced);
    return vorhanden;
  }

  void MengenFormel(const Y_LStringW& text) const {  // one that cannot be read stays as it came, for the user to mend
    Y_MengenFormel formel;
    const bool lesbar = formel.SetFormel(text);
    menge.m_formel.Set(lesbar ? formel.GetFormelByTranslation(menge.GetDecimalSeparator()) : text);
  }

  bool HasMasseDesArtikels() const {
    Y_AtVermassungsArt art = menge.m_vermassungsArt;
    Lies(L"vermassungsart", art);
    return art == menge.m_vermassungsArt &&
           std::ranges::all_of(menge.m_masse, [](const IMass* mass) { return mass->GetMenge().GetValue() > 0; });
  }
  bool Masse(const Y_MassFormelListe& formeln = {}) const {
    if (!YRequiredSequence(*daten, L"artikeldimliste", &error)) return false;
    menge.m_masse.RemoveAll();
    for (const auto& dimension : *daten->GetItemSequence(L"artikeldimliste")) {
      const Y_MassFormel* const formel = formeln.pFindClassName(dimension->GetName());
      Y_ExchangeItemClass* const item = dimension->GetExchangeItemClass();
      if (formel && item) item->SetItem(L"formel", formel->GetMassFormelAsString());
      auto mass =
          Y_Mass::CreateMassByStocksvcClassName(dimension->GetName(), menge.m_aufmassBilden, menge.m_formelSupport);
      if (!mass || !mass->InitByArtikelDimData(dimension.get(), error)) return false;
      menge.m_masse.AddTail(std::move(mass));
    }
    return true;
  }
  // A measure without a formula is 0, and so is a line that counts by its measures. A table has its smallest price
  // then.
  void MeldeFehlendeFormeln(bool summe) const {
    bool nachMassen = false;
    Y_AtArtikelArt art;
    if (!summe) Lies(L"zubmengebilden", nachMassen);  // a sum counts by its formula
    Lies(L"artikelart", art);
    const auto hatKeine = [](const IMass* mass) {
      const Y_FormelMass* const berechnet = mass->GetFormelMass();
      return berechnet && berechnet->GetFormel().IsEmpty();
    };
    if ((nachMassen || art.IstPreistabelle()) && std::ranges::any_of(menge.m_masse, hatKeine))
      YReportError(L"YAPPFW_ERR_MISSING_XITEM", {L"massformelliste"});
  }
  bool FormelMasse(const Y_PosTabEntryListe* mengenServer, bool mitRaster) const {
    const bool mitFormeln = daten->GetItem(L"massformelliste") != nullptr;
    Y_MassFormelListe formeln;
    if (mitFormeln) formeln.FromExchangeItem(daten);
    if (!Masse(formeln)) return false;
    if (!mitFormeln) MeldeFehlendeFormeln(!mitRaster);
    if (!mitRaster) menge.ResetMassZugriffe();  // a sum may be longer than one piece of the article
    bool changed = false;
    if (menge.m_formelSupport) menge.AktualisiereFormelErgebnisse(mengenServer, changed);
    return true;
  }

  // What a line of another program or company says of itself
  bool ImportierteMasse() const {
    menge.m_masse.RemoveAll();
    const Y_ExchangeItemSequence* const masse = YRequiredSequence(*daten, L"masse", &error);
    if (!masse) return false;
    for (const auto& element : *masse) {
      if (!element->GetExchangeItemClass())  // a bare number: to pass it over would lose a measure
        return Fehlt(L"YCORE_ERR_XITEM_INCOMPLETE", YExcerpt(element->GetName()));
      auto mass = Y_Mass::CreateMassByClassName(element->GetName());
      if (!mass) error.AddTailError(L"Can't create Mass-Entry: " + element->GetName());
      if (!mass || !mass->InitByImportedData(element.get(), error)) return false;
      menge.m_formelSupport = menge.m_formelSupport && mass->IsFormelMass();
      menge.m_masse.AddTail(std::move(mass));
    }
    return true;
  }
  bool ImportierteEinheit() const {
    Y_LStringW kurzBez;
    Lies(L"einheit", kurzBez);
    const IEinheit* const einheit = YGetEinheitenServer().GetEntryByKurzBez(kurzBez);
    if (!einheit) return Fehlt(L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", kurzBez);
    menge.SetEinheiten(einheit, true);
    return true;
  }
  void ImportierteMengen() const {
    const bool mitMenge = Betrag(L"menge", menge.m_gesamtMenge);  // the totals are taken as delivered
    if (mitMenge) Betrag(L"menge", menge.m_anzeigeMenge);
    if (mitMenge && menge.m_basis.IsMengenFormel()) Betrag(L"menge", menge.m_formelMenge);
    DezimalTrenner();
    Y_LStringW formel;
    if (Lies(L"mass_formel", formel)) menge.m_formel.Set(formel);
    if (formel.IsEmpty() && menge.m_basis.IsMengenFormel())
      menge.m_basis = Y_AtMengenBasis::Handeingabe();  // else zero
    MindestMenge();
    Betrag(L"formelmenge", menge.m_formelMenge);
    // It may count in a shown unit. Without it who switches to a typed quantity begins with the one that was ordered.
    const bool getippt = Betrag(L"handmenge", menge.m_handeingabeMenge);
    if (mitMenge && (!getippt || menge.m_basis.IsHandEingabe())) Betrag(L"menge", menge.m_handeingabeMenge);
  }
  // Two pieces of 1,200 mm are 2.4 m of an article that is counted by its measures. Where it is priced by the piece, by
  // its width and height, and came by the square metre, its measures say how many these are.
  void ZaehleNachMassen(const IEinheit* einheit) const {
    bool position = false, zubehoer = false;
    Y_AtVermassungsArt art;
    const auto hatMass = [&](auto mit) { return (art.*mit)() == (menge.m_vermassungsArt.*mit)(); };
    using Art = Y_AtVermassungsArt;
    Lies(L"posmengebilden", position);
    Lies(L"zubmengebilden", zubehoer);
    const IEinheit* const stueck = YFindeEinheit(Y_EinheitId::Stueck, L"Stck");
    const double gesendet = menge.m_gesamtMenge.GetValue();
    const bool zugeschnitten = (position || zubehoer) && menge.m_gesamtMenge.GetEinheit() == stueck;
    const bool alsFlaeche = einheit == stueck && Y_EinheitenUmrechner::AreEinheitenCompatible(
                                                     menge.m_gesamtMenge.GetEinheit(),
                                                     YFindeEinheit(Y_EinheitId::Quadratmeter, L"m²"), NoError());
    if (!Lies(L"vermassungsart", art) || !(zugeschnitten || (alsFlaeche && art.MitHoehe())) || gesendet <= 0 ||
        !hatMass(&Art::MitBreite) || !hatMass(&Art::MitHoehe) || !hatMass(&Art::MitTiefe))
      return;
    Y_GesamtMengenErmittler gemessen(einheit);
    for (IMass* mass : menge.m_masse)
      if (mass->IsAnzahl() != zugeschnitten) mass->Accept(gemessen);
    const double gemessene = gemessen.GetGesamtMenge().GetValue();
    const double gesamt = zugeschnitten ? gesendet * gemessene : std::max(gemessene, 1.0);  // one if no count came
    if (!(gesamt > 0) || !Y_Currency::IsAmount(gesamt)) return;
    menge.SetEinheiten(einheit, false);
    for (Y_Menge* wert : {&menge.m_gesamtMenge, &menge.m_anzeigeMenge, &menge.m_handeingabeMenge})
      wert->SetValue(gesamt);
  }
  // A line may come in another unit than that of the article, for one of which all is that the record says. It counts
  // in this from then on, and customers read it. Where this has too few places, as thousands for three screws, it shows
  // what was sent. Formulas are not for a unit.
  void EigeneEinheit() const {
    Y_ID kid;
    const IEinheit* const einheit = Lies(L"kid_einheit", kid) ? YGetEinheitenServer().GetEntry(kid) : nullptr;
    if (!Y_EinheitenUmrechner::AreEinheitenCompatible(menge.m_gesamtMenge.GetEinheit(), einheit, NoError()))
      return ZaehleNachMassen(einheit);
    for (Y_Menge* wert : {&menge.m_gesamtMenge, &menge.m_mindestMenge, &menge.m_formelMenge})
      wert->SetEinheit(einheit, true);
    double gerundet = menge.m_gesamtMenge.GetValue();
    menge.m_gesamtMenge.GetRunder()->Runde(gerundet);
    if (AreDoublesEqual(gerundet, menge.m_gesamtMenge.GetValue())) menge.SetEinheiten(einheit, true);
  }
  // The technique module answers in the unit of the record, and the clerk measures in it, whatever the sender did.
  void MasseInEigenerEinheit() const {
    Y_MassListe gesendete = std::exchange(menge.m_masse, {});
    Stammdaten(menge, daten, NoError()).Masse();
    const Y_MassListe eigene = std::exchange(menge.m_masse, std::move(gesendete));
    for (int i = 0; i < menge.m_masse.Anzahl(); ++i) {
      const IMass& gesendetes = *menge.m_masse.pElement(i);
      const auto eigenes = std::ranges::find(eigene, gesendetes.ClassName(), &IMass::ClassName);
      if (eigenes == eigene.end() || (*eigenes)->GetEinheit() == gesendetes.GetEinheit() ||
          !Y_EinheitenUmrechner::AreEinheitenCompatible((*eigenes)->GetEinheit(), gesendetes.GetEinheit(), NoError()))
        continue;
      (*eigenes)->SetToZeroValue();
      (*eigenes)->SetMassText(gesendetes.GetMassText());
      if (Y_AufmassListenMass* const liste = (*eigenes)->GetAufmassListenMass())
        liste->TakeEintraege(*gesendetes.GetAufmassListenMass());
      else (*eigenes)->AddMenge(gesendetes, 1, error);
      menge.m_masse.UpdateAt(Y_ListPos(i), (*eigenes)->CreateCopy());
    }
  }
  bool BerModi() const {  // may be missing
    const Y_ExchangeValue* const modi = daten->GetItemValue(L"bermodi");
    if (!modi || modi->GetBlobValue().IsNull()) return true;
    Y_Archive archive(*modi->GetBlobValue().ToKArchiveSC());
    menge.m_technikBerModi.LoadFromArchive(archive);
    return !archive.IsDamaged() || Fehlt(L"STD_ERROR", L"Y_TechnikBerModiList::LoadFromArchive failed!");
  }

  Y_ArtikelMenge& menge;
  Y_ExchangeItemClass* const daten;
  Y_Error& error;
};

bool Y_ArtikelMenge::InitByArtikelData(Y_ExchangeItem* item, Y_Error& error) {
  const Stammdaten daten(*this, item, error);
  bool aufmass = false;
  if (!daten || !daten.Require(L"posaufmasstab", aufmass)) return false;
  m_aufmassBilden = aufmass && !m_formelSupport;
  if (!daten.Vermassungsart() || !daten.Einheit({L"kid_einheit", L"id_einheit"})) return false;
  daten.MindestMenge();
  if (!daten.StartMenge()) return daten.Fehlt(L"YAPPFW_ERR_MISSING_XVALUE", L"startmenge");
  if (!daten.Masse()) return false;
  return daten.Basis(L"posmengebilden", Y_AtMengenBasis::Handeingabe(), true) ||
         daten.Fehlt(L"YAPPFW_ERR_MISSING_XVALUE", L"posmengebilden");
}

bool Y_ArtikelMenge::InitByTechnikData(Y_ExchangeItem* item, Y_Error& error) {
  return InitByTechnik(item, m_aufmassBilden, {L"kid_einheit", L"id_einheit"}, error);
}
bool Y_ArtikelMenge::InitByAnbauData(Y_ExchangeItem* item, Y_Error& error) {
  return InitByTechnik(item, true, {L"id_einheit"}, error);
}
bool Y_ArtikelMenge::InitByTechnik(Y_ExchangeItem* item, bool aufmass, std::initializer_list<Y_LStringW> einheitKeys,
                                   Y_Error& error) {
  const Stammdaten daten(*this, item, error);
  if (!daten) return false;
  m_aufmassBilden = aufmass && !m_formelSupport;
  if (!daten.Vermassungsart() || !daten.Einheit(einheitKeys)) return false;
  if (!daten.StartMenge()) return daten.Fehlt(L"YAPPFW_ERR_MISSING_XITEM", L"startmenge");
  if (!daten.Masse()) return false;
  m_basis = Y_AtMengenBasis::Handeingabe();
  return UpdateVermassungsDaten(item, error);
}

bool Y_ArtikelMenge::InitByZubehoerData(Y_ExchangeItem* item, const Y_PosTabEntryListe* mengenServer, Y_Error& error) {
  const Stammdaten daten(*this, item, error);
  if (!daten) return false;
  m_aufmassBilden = m_aufmassBilden && !m_formelSupport;
  Y_LStringW formel;
  if (!daten.Vermassungsart() || !daten.Require(L"zubformel", formel)) return false;
  daten.MengenFormel(formel);
  if (!daten.Einheit({L"kid_einheit"})) return false;
  daten.MindestMenge();
  daten.StartMenge();
  if (!daten.FormelMasse(mengenServer, true)) return false;
  const auto basis = formel.IsEmpty() ? Y_AtMengenBasis::Handeingabe() : Y_AtMengenBasis::MengenFormel();  // else zero
  return daten.Basis(L"zubmengebilden", basis, true) || daten.Fehlt(L"YAPPFW_ERR_MISSING_XITEM", L"zubmengebilden");
}

bool Y_ArtikelMenge::InitByZuschlagData(Y_ExchangeItem* item, Y_Error& error) {
  const Stammdaten daten(*this, item, error);
  if (!daten) return false;
  m_aufmassBilden = m_aufmassBilden && !m_formelSupport;
  daten.DezimalTrenner();
  if (!daten.Einheit({L"zuschlag_ideinheit", L"id_einheit"})) return false;
  if (!daten.StartMenge() && !daten.StartMenge(L"zuschlag_menge"))
    return daten.Fehlt(L"YAPPFW_ERR_MISSING_XVALUE", L"startmenge");
  m_basis = Y_AtMengenBasis::Handeingabe();
  return true;
}

bool Y_ArtikelMenge::InitBySumPosData(Y_ExchangeItem* item, const Y_PosTabEntryListe* mengenServer, Y_Error& error) {
  const Stammdaten daten(*this, item, error);
  if (!daten || !Y_YappfwModulHelper::CheckXKeyPresence(
                    {L"zubformel", L"startmenge", L"artikeldimliste", L"vermassungsart"}, daten.daten, error))
    return false;
  m_aufmassBilden = false;
  m_stkZahlBeruecksichtigung = true;
  Y_LStringW formel;
  daten.Lies(L"vermassungsart", m_vermassungsArt);
  daten.Lies(L"zubformel", formel);
  daten.DezimalTrenner();
  daten.MengenFormel(formel);
  if (!daten.Einheit({L"kid_einheit", L"id_einheit"})) return false;
  daten.StartMenge();
  daten.MindestMenge();
  if (!daten.FormelMasse(mengenServer, false)) return false;
  SetMengenBasisIntern(Y_AtMengenBasis::MengenFormel(), true);  // also without one: it may be typed for its document
  return true;
}

bool Y_ArtikelMenge::InitByImportedData(Y_ExchangeItem* item, Y_Error& error) {
  const Stammdaten daten(*this, item, error);
  if (!daten || !Y_YappfwModulHelper::CheckXKeyPresence(
                    {L"aufmass", L"menge", L"einheit", L"masse", L"vermassung", L"mengenbasis"}, daten.daten, error))
    return false;
  if (!daten.ImportierteMasse()) return false;
  bool aufmass = false;
  daten.Lies(L"aufmass", aufmass);
  daten.Lies(L"vermassung", m_vermassungsArt);
  daten.Lies(L"mengenbasis", m_basis);
  m_aufmassBilden = aufmass && !m_formelSupport;
  if (!daten.ImportierteEinheit()) return false;
  daten.ImportierteMengen();
  const double gesamt = m_gesamtMenge.GetValue();
  if (!Y_Currency::IsAmount(gesamt)) return daten.Fehlt(L"YCORE_ERR_INPUT_NUMBER", MakeString(gesamt, 2));
  return daten.BerModi();
}

bool Y_ArtikelMenge::InitBySumZubehoerMenge(const Y_ArtikelMenge& source) {
  *this = source;
  if (!SetFormelSupport(false)) return false;
  if (!IsMengenHandeingabeActive()) ResetMengenBezug();
  ResetMassZugriffe();
  return true;
}

bool Y_ArtikelMenge::InitByLvTabEntryMenge(const Y_Menge& menge, bool checkUnit, Y_Error& error) {
  const IEinheit* const einheit = menge.GetEinheit();
  if (!einheit) return false;
  const bool umrechenbar = Y_EinheitenUmrechner::AreEinheitenCompatible(einheit, m_gesamtMenge.GetEinheit(), NoError());
  if (checkUnit && !umrechenbar)
    return YFail(error, L"ERR_EINHEITEN_NICHT_KOMPATIBEL", {einheit->GetKurzBez(), GetEinheitKurzBez(OriginalEinheit)});
  // The price is for one of the article's own unit: 4000 mm are shown, and 4 m are paid.
  if (umrechenbar)
    for (Y_Menge* gezeigt : {&m_anzeigeMenge, &m_handeingabeMenge}) gezeigt->SetEinheit(einheit, true);
  else SetEinheiten(einheit, true);
  m_basis = Y_AtMengenBasis::Handeingabe();
  for (Y_Menge* ziel : {&m_gesamtMenge, &m_anzeigeMenge, &m_handeingabeMenge}) ziel->SetValue(menge);
  return true;
}

void Y_ArtikelMenge::ResetMassZugriffe() {
  for (IMass* mass : m_masse) mass->ResetMassZugriff();
}

bool Y_ArtikelMenge::UpdateVermassungsDaten(Y_ExchangeItem* item, Y_Error& error) {
  const Stammdaten daten(*this, item, error);
  if (!daten) return false;
  for (IMass* mass : m_masse)
    if (!mass->UpdateVermassungsDaten(daten.daten, error)) return false;
  const Y_ExchangeValue* const modi = daten.daten->GetItemValue(L"bermodibin");
  if (!modi || modi->GetBlobValue().IsNull()) return daten.Fehlt(L"YAPPFW_ERR_MISSING_XVALUE", L"bermodibin");
  Y_Archive archive(*modi->GetBlobValue().ToKArchiveSC());
  const auto liste = Y_ExchangeItem::CreateFromArchive(archive);
  if (!liste) return daten.Fehlt(L"STD_ERROR", L"Y_ExchangeItem::CreateFromArchive failed!");
  if (!m_technikBerModi.FromExchangeItem(liste.get()))
    return daten.Fehlt(L"STD_ERROR", L"Y_TechnikBerModiList::FromExchangeItem failed!");
  SetGesamtMengeIntern(BerechneGesamtMenge(), true);
  return true;
}

bool Y_ArtikelMenge::UpdateZuordnungsDaten(Y_ExchangeItem* item, const Y_MultiState& states, Y_Error& error) {
  const Stammdaten daten(*this, item, error);
  if (!daten) return false;
  using Von = Y_TransferDatenBasis;  // where the entry comes from
  const bool mitBasis = states.IsStateSet(Von::ModeGutmann);
  const bool grenzenBleiben = states.IsStateSet(Von::ModeAustauschBeleg) || states.IsStateSet(Von::ModePositionsImport);
  daten.EigeneEinheit();
  if (m_observer && !m_formelSupport) daten.MasseInEigenerEinheit();
  // "posmengebilden" says how positions are measured, not what belongs to them. An order that does not have the
  // article's measures has only the quantity that it names.
  if (mitBasis && !m_formelSupport && (m_basis.IsTeilMengen() || daten.HasMasseDesArtikels()))
    daten.Basis(L"posmengebilden", Y_AtMengenBasis::Handeingabe(), false);
  if (grenzenBleiben) {  // but for what is computed here once more: it has to come to what it did there
    const Y_PosTabEntryListe* const mengenServer = m_observer ? m_observer->GetMengenServer() : nullptr;
    for (IMass* mass : m_masse)
      if (Y_FormelMass* const berechnet = mass->GetFormelMass())
        berechnet->TakePassendesRaster(daten.daten, mengenServer, m_stkZahlBeruecksichtigung);
    return true;
  }
  daten.MindestMenge();
  // Also where the article has no minimum: what came was raised to that of the sender.
  if (const Y_Menge eigene = BerechneGesamtMenge(); eigene.GetValue() > 0) SetGesamtMengeIntern(eigene, false);
  bool aktualisiert = true;
  for (IMass* mass : m_masse) aktualisiert &= mass->UpdateZuordnungsDaten(daten.daten, error);
  return aktualisiert;
}
