/*
 * Copies parts of a partner's master data into a process or a document. DoWork stores the
 * component keys and, unless the data count as fetched, asks the partner service for them in
 * Begin. The visit method of the target then runs ApplyAll, which hands the components one by one
 * to the matching Apply; what both targets treat alike ends in ApplyShared. m_daten keeps the
 * answer between calls, so a caller that sets fetched needs a successful FetchGpDaten before.
 */
#include "lumo/managers/YGpDatenAktualisierer.h"

#include "lumo/checkers/YLumoSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAtGpKomponente.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YSkontoZahlung.h"
#include "platform/trade/YStammdaten.h"

namespace {
constexpr Y_LStringW PosTextSchema = L"postextschema", BelegTextSchema = L"belegtextschema";
constexpr Y_LStringW PosTextSchemaMissing = L"ERF_ERR_POSTEXTSCHEMA_NOT_FOUND_KEY";
constexpr Y_LStringW BelegTextSchemaMissing = L"ERF_ERR_BELEGTEXTSCHEMA_NOT_FOUND_KEY";
}  // namespace

bool Y_GpDatenAktualisierer::FetchGpDaten(const Y_ID& gp) {
  m_daten = Y_ServiceCall(Y_LumoHelper::GetDefaultWorkSpace(), &GetError())
                .With(L"id", gp)
                .Ask(Y_ServiceCall::Partysvc, L"$KundeForLumo");
  return m_daten != nullptr;
}

// An empty list of components needs no request: the result is true and ApplyAll has nothing to
// loop over. With fetched set, nothing checks here that there are data; ApplyAll does that for
// each component.
bool Y_GpDatenAktualisierer::Begin(const Y_ID& gp, const Y_String_Array& komponenten, bool fetched) {
  m_komponenten = komponenten;
  if (HasToAbort()) return false;
  // Drops the data of the partner before. Without this, an empty list would leave them here and
  // ReportAndereRegion would compare the target with the wrong partner.
  if (!fetched) m_daten.reset();
  return (fetched || komponenten.IsEmpty() || FetchGpDaten(gp)) && !HasToAbort();
}

bool Y_GpDatenAktualisierer::DoWork(Y_VkVorgang* vorgang, const Y_ID& gp, const Y_String_Array& komponenten,
                                    bool fetched) {
  return vorgang && Begin(gp, komponenten, fetched) && VisitVkVorgang(vorgang);
}
bool Y_GpDatenAktualisierer::DoWork(IBeleg* beleg, const Y_ID& gp, const Y_String_Array& komponenten, bool fetched) {
  return beleg && Begin(gp, komponenten, fetched) && VisitBeleg(*beleg);
}
bool Y_GpDatenAktualisierer::DoWork(Y_VkVorgang* vorgang, const Y_ID& gp, const Y_LStringW& komponente, bool fetched) {
  return DoWork(vorgang, gp, Y_String_Array{komponente}, fetched);
}
bool Y_GpDatenAktualisierer::DoWork(IBeleg* beleg, const Y_ID& gp, const Y_LStringW& komponente, bool fetched) {
  return DoWork(beleg, gp, Y_String_Array{komponente}, fetched);
}

bool Y_GpDatenAktualisierer::VisitVkVorgang(Y_VkVorgang* vorgang) { return vorgang && ApplyAll(*vorgang); }

// Tenders, and what other companies send or get, keep the partner data that they have.
bool Y_GpDatenAktualisierer::VisitBeleg(IBeleg& beleg) {
  return beleg.IsLeistungsVerzeichnis() || beleg.IsLvAbrechnung() || beleg.IsTransferBeleg() || ApplyAll(beleg);
}

void Y_GpDatenAktualisierer::ReportAndereRegion(const Y_LStringW& nummer, const Y_MwstSettings& mwst,
                                                const IRegionalschema* region) const {
  if (!m_daten) return;  // no component was asked for
  // Both values start as the target's own, so one that the partner data do not name counts as
  // equal. A partner with the same region id and no mwstberechnungsart, for instance, raises no
  // hint.
  const Y_ID hier = Y_KidFactory::GetKidOf(region);
  Y_ID dort = hier;
  Y_LStringW mwstDort = mwst.GetMwstBerechnungsArt().Get(), gp;
  YReadValue(*m_daten, L"id_regionalschema", dort);
  YReadValue(*m_daten, L"mwstberechnungsart", mwstDort);
  YReadValue(*m_daten, L"key", gp);
  if (dort != hier || mwstDort.CompareNoCase(mwst.GetMwstBerechnungsArt().Get()) != 0)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_GP_MIT_ANDERER_REGION", {gp, nummer});
}

// ---- The components

template <class Target>
bool Y_GpDatenAktualisierer::ApplyAll(Target& target) {
  bool success = true;
  // The &= has no short circuit: of three components where the second fails, the first and third
  // are still copied and the result is false. The test of m_daten stands inside the loop because
  // an empty list without data is a success.
  for (const Y_LStringW& key : m_komponenten) success &= m_daten && Apply(target, Y_AtGpKomponente(key));
  return success;
}

template <class Target>
bool Y_GpDatenAktualisierer::ApplyShared(Target& target, const Y_AtGpKomponente& komponente) {
  Y_Anschrift anschrift;
  if (komponente.IstAnschrift()) {
    Y_ItKontaktListe kontakte;
    // Both are read before either is set. If the contacts cannot be read, the target keeps its old
    // address together with its old contacts.
    if (!ReadItem(L"anschrift", anschrift) || !ReadItem(L"itkontaktliste", kontakte)) return false;
    target.SetAnschrift(anschrift);
    target.SetItKontakte(kontakte);
  } else if (komponente.IstLieferanschrift()) {
    if (!ReadItem(L"lieferanschrift", anschrift)) return false;
    target.SetLieferAnschrift(anschrift);
  } else if (komponente.IstRechnungsanschrift()) {
    if (!ReadItem(L"rechnungsanschrift", anschrift)) return false;
    target.SetRechnungsAnschrift(anschrift);
  } else if (komponente.IstVertriebsgebiet()) {
    target.SetVertriebsGebiet(ReadId(L"vertriebsgebiet"));
  } else {  // no failure: the user sees it only beside one
    GetError().AddTailErrKey(L"STD_ERROR",
                             {L"Komponente wird bei der Gp-Zuweisung nicht unterstützt" + komponente.GetT()});
  }
  return true;
}

bool Y_GpDatenAktualisierer::Apply(Y_VkVorgang& vorgang, const Y_AtGpKomponente& komponente) {
  if (komponente.IstKondition()) {
    Y_RabattEinstellungen rabatt = vorgang.GetRabattEinstellungen();
    // Emptied first, so that HasValidRabattschema below judges what comes from the partner and not
    // what the process had. The other discount settings in this copy are written back as they
    // were.
    rabatt.SetRabattSchema({});
    Y_KalkSchema kalkulation;
    // ReadKondition fills the schema inside the copy directly. When it fails, neither the
    // discounts nor the calculation of the process change, even if one of the two was readable.
    if (!ReadKondition(rabatt.GetRabattSchema(), kalkulation)) return false;
    if (rabatt.HasValidRabattschema()) vorgang.SetRabattEinstellungen(rabatt);  // else what the process has agreed
    if (!kalkulation.IsEmpty()) vorgang.SetKalkulationsSchema(kalkulation);
  } else if (komponente.IstPostextSchema()) {
    const X_Id kid = ReadId(PosTextSchema);  // null: new documents begin with the usual one; those there keep theirs
    vorgang.SetPosTextSchema(kid.IsNull() ? Y_UC_PosTextSchema::GetSystemPosTextSchemaID() : kid.ToKid());
  } else if (komponente.IstBelegTextSchema()) {
    const X_Id kid = ReadId(BelegTextSchema);
    vorgang.SetBelegTextSchema(kid.IsNull() ? Y_UC_BelegTextSchema::GetSystemBelegTextSchemaID() : kid.ToKid());
  } else if (komponente.IstVertreter()) {
    Y_GpToGpRelationList relationen;  // under a key that the module spells like this
    // No item at all means no relations, and the process gets the empty list. An item that is
    // there but cannot be read fails, and the process keeps what it has.
    return (!m_daten->GetItem(L"gpzuordnugnen") || ReadItem(L"gpzuordnugnen", relationen)) &&
           vorgang.SetVertreter(relationen);
  } else {
    return ApplyShared(vorgang, komponente);
  }
  return true;
}

bool Y_GpDatenAktualisierer::Apply(IBeleg& beleg, const Y_AtGpKomponente& komponente) {
  IWorkerThread* const thread = GetWorkerThread();
  if (komponente.IstKondition()) {
    Y_Rabattschema rabatt;
    Y_KalkSchema kalkulation;
    if (!ReadKondition(rabatt, kalkulation)) return false;
    // A partner without discounts ends those of the document; one without calculation leaves it its own.
    const bool rabattiert = beleg.ChangeRabattSchemaTo(rabatt, {}, thread);
    // The same one again would only undo the sales prices that were typed.
    const bool neu = !kalkulation.IsEmpty() && !(kalkulation == beleg.GetKalkulationsSchema());
    // Both changes are tried. With rabattiert in front, a failure of the discounts would keep the
    // new calculation schema from being set.
    return (!neu || beleg.ChangeKalkulationsSchemaTo(kalkulation, thread)) && rabattiert;
  }
  if (komponente.IstPostextSchema()) {
    const IPosTextSchema* schema = nullptr;
    // A partner without a schema gives true and a null pointer, and the document keeps its own. An
    // id without a record gives false, with the message in GetError.
    return FindStammsatz(YGetStdPosTextSchemaServer(), PosTextSchema, PosTextSchemaMissing, schema) &&
           (!schema || beleg.ChangePosTextSchemaTo(schema, thread));
  }
  if (komponente.IstBelegTextSchema()) {
    const IBelegTextSchema* schema = nullptr;
    return FindStammsatz(YGetStdBelegTextSchemaServer(), BelegTextSchema, BelegTextSchemaMissing, schema) &&
           (!schema || beleg.ChangeBelegTextSchemaTo(schema, thread));
  }
  if (komponente.IstZahlungsbedingung())
    return !beleg.SupportsBelegZahlungsBedingungen() || ApplyZahlungsBedingung(beleg);
  return komponente.IstEinstellung() || ApplyShared(beleg, komponente);  // the partner's settings are for new documents
}

bool Y_GpDatenAktualisierer::ApplyZahlungsBedingung(IBeleg& beleg) {
  const Y_StammWert<Y_SkontoZahlung>* bedingung = nullptr;
  if (!FindStammsatz(YGetSkontoZahlungServer(), L"zahlungsbedingung", L"ERF_ERR_ZAHLBED_NOT_FOUND_KEY", bedingung))
    return false;
  if (!bedingung) return true;
  auto zahlung = std::make_unique<Y_SkontoZahlungsBedingung>(&beleg);
  zahlung->SetZahlungsKey(bedingung->GetKid());
  zahlung->SetSkontoZahlung(bedingung->GetWert());
  // If the payment data that are there accept the content, they stay and are refreshed, and the
  // new object is dropped. Otherwise the document takes ownership of the new object.
  return beleg.GetZahlungsDaten()->TakeInhalt(*zahlung) ? beleg.AktualisiereZahlungsDaten()
                                                        : beleg.SetZahlungsDaten(std::move(zahlung));
}

// ---- The partner's data

template <class T>
bool Y_GpDatenAktualisierer::ReadItem(const Y_LStringW& key, T& value) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);  // a country that cannot be read now is not "none"
  return YReadItem(m_daten.get(), GetError(), [&] {
    return Y_YappfwModulHelper::CheckXKeyPresence({key}, m_daten.get(), GetError()) &&
           value.FromExchangeItem(m_daten->GetItem(key)) && answers.AreComplete(GetError());
  });
}

// Puts id_ in front, so vertriebsgebiet reads id_vertriebsgebiet. A missing value becomes a null
// id, by which callers recognise that the partner has none. Needs m_daten, which ApplyAll has
// tested.
X_Id Y_GpDatenAktualisierer::ReadId(const Y_LStringW& name) const {
  Y_ID kid;
  return YReadValue(*m_daten, L"id_" + name, kid) ? X_Id(kid) : X_Id();
}

// By "id_postextschema", "id_belegtextschema" or "id_zahlungsbedingung". Without that value: true, and no record.
// "key_postextschema", "key_belegtextschema" and "key_zahlungsbedingung" name it in the message.
template <class T>
bool Y_GpDatenAktualisierer::FindStammsatz(const Y_StammdatenServer<T>& server, const Y_LStringW& name,
                                           const Y_LStringW& errKey, const T*& satz) {
  const X_Id kid = ReadId(name);
  // With a null id satz is not written, so callers must start it as null. Otherwise the condition
  // assigns it: a record that is not found leaves satz null and goes on to the message.
  if (kid.IsNull() || (satz = server.GetEntry(kid.ToKid()))) return true;
  Y_LStringW key = kid.ToKid().ToString();  // where the module does not name it
  YReadValue(*m_daten, L"key_" + name, key);
  return YFail(GetError(), errKey, {key});
}

// Both outputs must come in empty, since a part that the partner does not have is left as it is.
// Both parts are tried, so one call can report an unreadable discount schema and an unknown
// calculation key together.
bool Y_GpDatenAktualisierer::ReadKondition(Y_Rabattschema& rabatt, Y_KalkSchema& kalkulation) {
  const bool rabattRead = !m_daten->GetItem(L"merged_schema") || ReadItem(L"merged_schema", rabatt);
  Y_LStringW key;
  if (!YReadValue(*m_daten, L"key_kalkschema", key)) return rabattRead;
  const auto* const schema = YGetKalkSchemaServer().GetEntryByKurzBez(key);
  if (schema) kalkulation = schema->GetWert();
  else GetError().AddTailErrKey(L"ERF_ERR_KALKSCHEMA_NOT_FOUND_KEY", {key});
  return schema && rabattRead;
}
