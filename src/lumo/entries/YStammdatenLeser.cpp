/*
 * Fills or updates an entry from the record of an exchange item. Run sets up the reader, calls the
 * steps that its caller has chosen and finishes with tax alignment and purchase prices. The steps
 * share the entry's data, the record and one log: a step returns false for a failure, while
 * missing values that have a default only cause a warning. Order matters among the steps, because
 * prices use the times and the quantity's unit that earlier steps have stored.
 */
#include "lumo/entries/YStammdatenLeser.h"

#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/pricebases/YFremdAuswertung.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/production/YPosTabEntryZeitenManager.h"
#include "lumo/settlement/YArtikelEntryPreisManager.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/appfw/YAtMontageArt.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YException.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YReadDispensable.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YPicture.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YAtPresence.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YRabattschema.h"

bool Y_StammdatenLeser::Run(IPosTabEntry& entry, Y_ExchangeItemClass* data, Y_ErrorLog& log,
                            const std::function<bool(Y_StammdatenLeser&)>& steps) {
  if (!data) return false;
  Y_BestellungsPosTabEntrySettingsChecker einkauf;
  // Before the steps, which may overwrite what was typed.
  einkauf.KeepGetipptes(entry);
  Y_StammdatenLeser leser(entry, *data, log);
  const Y_ID mwst = entry.GetIdMwstKey(), mwst2 = entry.GetIdMwst2Key();
  bool ok = false;
  Y_Error error;
  // Two results are kept apart: converted tells whether YReadItem got through, ok what the steps
  // returned. The lambda returns true even when a step fails, so that a failed step does not count
  // as a failed conversion.
  const bool converted = YReadItem(data, error, [&] {
    ok = steps(leser);
    return true;
  });
  // A new entry has this done when it is inserted.
  if (Y_KidFactory::IsKidOfEntry(mwst) && (entry.GetIdMwstKey() != mwst || entry.GetIdMwst2Key() != mwst2))
    Y_EntrySteps::AlignMwst(entry);
  if (converted) YReportError(error);  // what did not stop the steps
  return leser.Check(converted, error) && ok && leser.FindEinkaufsPreise(einkauf);
}

// What a module tells is a sales price. A supplier must not read it, however the entry came into the purchase order.
bool Y_StammdatenLeser::FindEinkaufsPreise(Y_BestellungsPosTabEntrySettingsChecker& checker) const {
  return !m_entry.UseBestellMode() || Check(checker.DoWork(&m_entry), checker.GetError());
}

// ---- Messages

bool Y_StammdatenLeser::Fail(const Y_LStringW& key, const Y_StringParam_List& params) const {
  return YFail(m_log, key, params);
}

bool Y_StammdatenLeser::Check(bool ok, const Y_Error& reason) const { return ok || YFail(m_log, reason); }

// Three outcomes: if the step returns true, its details become a warning; if it returns false,
// they go into an error under key; if it throws a Y_InfoException, that error joins the details
// and the step counts as failed. Other exceptions pass through.
bool Y_StammdatenLeser::Check(const Y_LStringW& key, const std::function<bool(Y_Error&)>& step) const {
  Y_Error details;
  try {
    if (step(details)) {
      m_log.AddWarning(details);  // what it went on without
      return true;
    }
  } catch (const Y_InfoException& exception) {  // a unit that the system needs is missing
    details.AddTailError(exception.GetError());
  }
  return YFail(m_log, key, {}, details);
}

void Y_StammdatenLeser::Warn(const Y_LStringW& key, const Y_StringParam_List& params) const {
  Y_Error warning;
  warning.AddTailErrKey(key, params);
  m_log.AddWarning(warning);
}

void Y_StammdatenLeser::ReadEntbehrliches(const std::function<bool(Y_Error&)>& step) const {
  YReadDispensable([&] {
    if (Y_Error reason; !step(reason)) Warn(reason);
  });
}

void Y_StammdatenLeser::WarnDefault(const Y_LStringW& name, const Y_LStringW& kept) const {
  Warn(L"YAPPFW_ERR_MISSING_XVALUE_SET_TO_DEFAULT", {name, kept});
}

// ---- Steps

bool Y_StammdatenLeser::Presence(AT_Satz satz, AT_Satz genannt) {
  Y_LStringW text;
  Y_AtPresence presence;
  // satz chooses the field to read and genannt the wording of the messages, so a record of one
  // sort can be reported under the name of the other.
  if (!Require(satz == Artikel ? Y_LStringW(L"vk_presence") : L"inputsvc_presence", text)) return false;
  if (Y_Error unknown; !text.IsEmpty() && !presence.Set(text, &unknown)) return Check(false, unknown);
  // A record in the trash can is still used. The warning is only noted here and given by
  // WarnIfInTrashCan, while a deleted record fails at once.
  if (presence.IsInTrashCan())
    m_trashCanWarning =
        genannt == Artikel ? Y_LStringW(L"ERF_ERR_ARTIKEL_INTRASHCAN") : L"ERF_ERR_INPUTSVCENTRY_INTRASHCAN";
  return !presence.IsDeleted() ||
         Fail(genannt == Artikel ? Y_LStringW(L"ERF_ERR_ARTIKEL_DELETET") : L"ERF_ERR_INPUTSVCENTRY_DELETED");
}

// Returns true in either case, so it can stand in a chain of steps. The message identifies the
// entry by what it holds at the time of the call.
bool Y_StammdatenLeser::WarnIfInTrashCan() const {
  if (!m_trashCanWarning.IsEmpty())
    Warn(m_trashCanWarning, {Y_LumoHelper::GetPosTabEntryIdentification(&m_entry, true)});
  return true;
}

// A count that YIsStueckZahl rejects is logged and gives null, which the caller has to test.
std::unique_ptr<Y_PositionsStatus> Y_StammdatenLeser::CreateStatus(int stueck) const {
  if (YIsStueckZahl(stueck)) return std::make_unique<Y_PositionsStatus>(stueck);
  Fail(L"LUMO_ERR_KEINE_STUECKZAHL", {MakeString(stueck)});
  return nullptr;
}

// A picture item in the record goes before a picture key. With neither, the old picture is
// removed; a key that cannot be parsed fails and leaves it.
bool Y_StammdatenLeser::Picture() const {
  Y_PictureHolder& picture = m_daten.m_picture;
  if (const Y_ExchangeItem* item = m_data.GetItem(L"picture"))
    return picture.FromExchangeItem(item) || Fail(L"STD_ERROR", {L"Y_PictureHolder::FromExchangeItem failed"});
  Y_LStringW text;
  if (!Read(L"picture_key", text)) {
    picture.Empty();
    return true;
  }
  Y_UniversalPictureName name;
  if (!name.FromString(text)) return Fail(L"STD_ERROR", {L"Y_UniversalPictureName::FromString failed: " + text});
  picture.SetPicture(name);
  return true;
}

bool Y_StammdatenLeser::Menge(const std::function<bool(Y_ArtikelMenge&, Y_Error&)>& init) const {
  return Check(L"ERF_ERR_ARTIKELMENGE_INIT_FAILED",
               [&](Y_Error& error) { return init(m_daten.m_artikelMenge, error); });
}

bool Y_StammdatenLeser::Gewicht(bool (Y_ArtikelGewicht::*init)(const Y_ExchangeItem*, Y_Error&)) const {
  return Check(L"ERF_ERR_ARTIKELGEWICHT_INIT_FAILED",
               [&](Y_Error& error) { return (m_daten.m_artikelGewicht.*init)(&m_data, error); });
}

bool Y_StammdatenLeser::Zeiten() const {
  Y_PosTabEntryZeitenManager manager(&m_entry);
  return Check(manager.SetZeitenDaten(m_daten.m_artikelZeit, &m_data, m_log), manager.GetError());
}

bool Y_StammdatenLeser::UpdateZeiten() const {
  Y_PosTabEntryZeitenManager manager(&m_entry);
  return Check(manager.UpdateZeitenDaten(m_daten.m_artikelZeit, &m_data, m_log), manager.GetError());
}

// The quantity has got the unit of the record: price and weight that were sent for one of the old unit come to the
// same.
bool Y_StammdatenLeser::ConvertPreis(const Y_Menge& gesendete) const {
  // Must run after the quantity has been updated, with gesendete taken before. It rescales
  // purchase, sales and article price and the weight by one factor, and does nothing without a
  // price basis or when the unit is still the same.
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  Y_ArtikelPreis& preis = m_daten.m_artikelPreis;
  IPreisBasis* const basis = preis.GetPreisBasis();
  IAuswerteBasis* const auswertung = preis.GetAuswerteBasis();
  const Y_Menge menge = m_daten.m_artikelMenge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit);
  const IEinheit* const bisher = gesendete.GetEinheit();
  if (!basis || menge.GetEinheit() == bisher) return true;
  // Example: sent per piece, now per pack of 10. One pack converts to 10 pieces, so anzahl is 10,
  // and a price of 2.00 becomes 20.00.
  double anzahl = 1;  // of the old ones in a new one
  // Without a conversion between the units, the two quantities give the factor: 6 sent and 12 now
  // make 0.5.
  if (!Y_EinheitenUmrechner::ConvertDoubleValue(anzahl, menge.GetEinheit(), bisher, NoError()))
    anzahl = gesendete.GetValue() / menge.GetValue();  // pieces that are counted by their measures
  const auto alsPreis = [&](double betrag) { return Y_Preis(betrag, preis.GetWaehrung(mandant)).GetValue(); };
  const auto umgerechnet = [&](Y_Currency betrag) { return alsPreis(betrag.ToDouble() * anzahl); };
  const double artikelPreis = preis.GetKorrArtikelPreis(mandant) * anzahl;
  // The sales price is found by taking the external discount back out: an article price of 80 at
  // 20 percent gives a share of 0.8 and so 100. At 100 percent there is nothing to divide by, and
  // the sales price stays an empty Y_Currency.
  const double anteil = 1 - preis.GetRabattProzentExtern(mandant) / 100;  // zero: it was given away
  const Y_Currency vkPreis = anteil > 0 ? alsPreis(alsPreis(artikelPreis).ToDouble() / anteil) : Y_Currency();
  bool changed = false;
  Y_Error error;
  const Y_ErrorHandlerCookie cookie(error);  // a hidden price refuses the new one without a word: it is zero
  if (auto* const preise = auswertung ? auswertung->GetPreisAusEinzelPreisAuswertung() : nullptr) {
    preise->SetLPreis(umgerechnet(preise->GetLPreis()));
    preise->SetUrEkPreis(umgerechnet(preise->GetUrEkPreis()), umgerechnet(preise->GetMontageUrEkPreis()));
    preise->SetVkPreis(umgerechnet(preise->GetVkPreis()));
  }
  if (auto* const preise = auswertung ? auswertung->GetFremdAuswertung() : nullptr) preise->MultiplyPreise(anzahl);
  const bool nurMontage = !preis.GetKosten(mandant, Y_PreisKomponente::MontageEinkaufsPreis).IsZero();
  Y_PreisAusEinzelPreisAuswertung gesendeter(preis.GetWaehrung(mandant));  // nobody has typed it here
  gesendeter.SetUrEkPreis(umgerechnet(basis->GetEkPreis()), {});
  if (preis.CanChangeEkPreis() && !basis->GetEkPreis().IsZero()) {  // a calculated one has none yet
    if (!auswertung) return Fail(L"ERF_ERR_PREISBASIS_MISSING");    // of a damaged record: imported lines have one
    basis->ChangeEkPreisTo(gesendeter.GetUrEkPreis(), true, &gesendeter, nurMontage);
  }
  if (auto* const verkauf = basis->GetVerkaufsPreisBasis()) verkauf->SetVkPreis(vkPreis);
  preis.ChangeVerkaufsPreisTo(mandant, vkPreis, changed);
  // After the sales price, so that a change there cannot override it.
  preis.ChangeArtikelPreisTo(mandant, artikelPreis, changed);  // to its last place
  m_daten.m_artikelGewicht.ChangeGewichtTo(m_daten.m_artikelGewicht.GetGewicht().GetValue() * anzahl, changed);
  return Check(error.IsEmpty(), error);
}

bool Y_StammdatenLeser::UpdateMengeGewichtZeiten(const Y_MultiState& zuordnungen) const {
  Y_PosTabEntryZeitenManager zeiten(&m_entry);
  // Taken before Menge changes the quantity, since ConvertPreis has to compare old and new unit.
  // The weight is first rescaled there and only then updated from the record.
  const Y_Menge gesendete = m_daten.m_artikelMenge.GetGesamtMenge(Y_ArtikelMenge::OriginalEinheit);
  return Menge([&](Y_ArtikelMenge& menge, Y_Error& error) {
           return menge.UpdateZuordnungsDaten(&m_data, zuordnungen, error);
         }) &&
         ConvertPreis(gesendete) &&
         Check(L"ERF_ERR_ARTIKELGEWICHT_INIT_FAILED",
               [&](Y_Error& error) {
                 return m_daten.m_artikelGewicht.UpdateZuordnungsDaten(&m_data, zuordnungen, error);
               }) &&
         Check(zeiten.UpdateZuordnungsDaten(m_daten.m_artikelZeit, &m_data, zuordnungen, m_log), zeiten.GetError());
}

bool Y_StammdatenLeser::Rabatt(const Y_ID& artikel, const Y_MultiState& zuordnungen, const Y_LStringW& key) const {
  Y_ID gruppe = Y_KidFactory::GetKidKeinenEintrag();
  Read(key, gruppe);
  Y_ArtikelPreis& preis = m_daten.m_artikelPreis;
  // All three must hold: own discounts are kept, the discount was entered by hand, and its
  // external amount is not zero. Then, or when discounts are kept anyway, only the group is noted
  // and the discount itself is left alone.
  const bool abgezogen =  // by the window program that has calculated the line
      KeepsEigenenRabatt(zuordnungen) && preis.GetRabattBasis().IsHandEingabe() &&
      !preis.GetRabattBetragExtern(Y_LumoAnsicht::Mandant()).IsZeroValue();
  if (abgezogen || KeepsRabatte(zuordnungen)) {
    preis.SetStocksvcRabGruppe(gruppe);
    return true;
  }
  Y_Rabattschema schema;
  if (!m_entry.GetRabattSchema(schema)) return Fail(L"ERF_ERR_CURRENT_RABATTSCHEMA_NOT_FOUND");
  return preis.InitRabattierung(schema, gruppe, artikel);
}

// change runs only with a value from the record. Without one m_intern stays, and the warning names
// it.
bool Y_StammdatenLeser::Intern(const Y_LStringW& key, const std::function<bool(bool)>& change) const {
  if (bool intern = false; Read(key, intern)) return change(intern);
  WarnDefault(key, X_Bool(m_daten.m_intern).ToString());
  return true;
}

bool Y_StammdatenLeser::PreisDarstellung(const Y_LStringW& key) const {
  // Starts with the current value, so that the warning can name what was kept. A value that was
  // read is set on the price basis, which must therefore exist before.
  Y_AtZubehoerPreisDarst darstellung = m_entry.GetPreisDarst();
  if (!ReadArt(key, darstellung)) WarnDefault(YTextOf(L"STOCKSVC_PREISDARSTELLUNG"), darstellung.GetT());
  else if (IPreisBasis* basis = m_daten.m_artikelPreis.GetPreisBasis()) basis->SetPreisDarstTo(darstellung);
  return true;
}

bool Y_StammdatenLeser::PreisBasisArt() const {
  if (!ReadPreisBasis(m_daten.m_preisBasis)) WarnDefault(YTextOf(L"STOCKSVC_PREISBASIS"), m_daten.m_preisBasis.GetT());
  return true;
}

bool Y_StammdatenLeser::TextBasisArt() const {
  if (!ReadArt(L"textbasis", m_daten.m_textBasis))
    WarnDefault(YTextOf(L"STOCKSVC_TEXTBASIS"), m_daten.m_textBasis.GetT());
  return true;
}

bool Y_StammdatenLeser::ArtikelPreis(const Y_BelegEinstellung* einstellung) const {
  Y_ArtikelEntryPreisManager manager(&m_entry);
  // A reference: resolve writes the resulting kind straight into the entry, and gets a copy of the
  // old one as its input.
  Y_AtArtikelPreisBasis& art = m_daten.m_preisBasis;
  const auto resolve =
      m_entry.IsPosition() ? Y_BelegManager::GetResultingPosPreisBasis : Y_BelegManager::GetResultingZubPreisBasis;
  // The price basis is created last, from the resolved kind and from the times, which must already
  // be in m_artikelZeit.
  return Check(manager.CreateAuswerteBasis(m_daten.m_artikelPreis, &m_data) &&
                   resolve(einstellung, Y_AtArtikelPreisBasis(art), art) &&
                   manager.CreatePreisBasis(m_daten.m_artikelPreis, art, m_daten.m_artikelZeit),
               manager.GetError());
}

bool Y_StammdatenLeser::RenewArtikelPreis(const Y_AtMontageArt& montageArt, bool readPreisBasis) const {
  Y_ArtikelEntryPreisManager manager(&m_entry);
  Y_ArtikelPreis& preis = m_daten.m_artikelPreis;
  // art is a copy that goes back into the entry only on success. If readPreisBasis is false, a
  // kind named by the record lands in genannte: it still causes a new basis, but one of the
  // entry's present kind.
  Y_AtArtikelPreisBasis art = m_daten.m_preisBasis, genannte;
  m_data.SetItem(L"montageart", montageArt.Get());  // the evaluation basis reads it beside the price
  // What was typed into the basis stays, unless the record names one: then all is to be calculated anew.
  const bool neu = ReadPreisBasis(readPreisBasis ? art : genannte);
  const bool ok = manager.UpdateAuswerteBasis(preis, &m_data) &&
                  (neu ? manager.ReplacePreisBasis(preis, art, m_daten.m_artikelZeit)
                       : manager.RenewPreisBasis(preis, art, false, false, m_daten.m_artikelZeit));
  if (ok) {
    m_daten.m_preisBasis = art;
    WarnIfAndereEinheit();
  }
  m_log.AddError(manager.GetError());  // also what did not stop it
  return ok;
}

// A renewal brings the price of the record's unit, and leaves the entry its own: a typed price is for one of that.
void Y_StammdatenLeser::WarnIfAndereEinheit() const {
  // No warning if the record names no unit, or if either unit is not found.
  Y_ID kid;
  const IEinheit* const eigene = m_daten.m_artikelMenge.GetEinheit(Y_ArtikelMenge::OriginalEinheit);
  const IEinheit* const neue = Read(L"kid_einheit", kid) ? YGetEinheitenServer().GetEntry(kid) : nullptr;
  if (eigene && neue && eigene->GetKid() != kid)
    Warn(L"LUMO_HINT_PREIS_JE_ANDERE_EINHEIT", {neue->GetKurzBez(), eigene->GetKurzBez()});
}

bool Y_StammdatenLeser::UpdatePreisZuordnung(const Y_MultiState& zuordnungen) const {
  Y_ArtikelEntryPreisManager manager(&m_entry);
  return Check(manager.UpdateZuordnungsDaten(m_daten.m_artikelPreis, zuordnungen, &m_data), manager.GetError());
}
