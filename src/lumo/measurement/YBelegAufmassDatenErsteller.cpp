/*
 * Writes a quote or an order as a tree of exchange items below m_root. DoWork completes the
 * settings and lets the document call back VisitAngebot or VisitAuftrag, which both end in
 * VisitBeleg. From there the file header comes first, then the project with customer and partners,
 * and inside it the document with addresses, dates, note and positions. The Add methods hang their
 * block into the parent item they are given, so the parent has to exist before its children. The
 * positions come from a second builder that works on the document item.
 */
#include "lumo/measurement/YBelegAufmassDatenErsteller.h"

#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/measurement/YPosTabAufmassDatenErsteller.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YBelegPlanung.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YBelegAufmass.h"
#include "platform/screen/IRTFStream.h"

using Ersteller = Y_BelegAufmassDatenErsteller;

namespace {
// Without a filter all contacts are written, as for customers and partners. With one, a contact
// gets in when that member function of it returns true. The sequence is there even when no contact
// fits.
void AddAddress(Y_ExchangeItemClass& address, const Y_Anschrift& anschrift, const Y_ItKontaktListe& kontakte,
                bool (Y_ItKontakt::*gehoertDazu)() const = nullptr) {
  Ersteller::AddAnschrift(&address, anschrift);
  auto& connections = address.AddNew<Y_ExchangeItemSequence>(L"it_connections");
  for (const Y_ItKontakt& kontakt : kontakte)
    if (!gehoertDazu || (kontakt.*gehoertDazu)())
      Ersteller::AddItConnection(&connections.AddNew<Y_ExchangeItemClass>(L"it_connection"), &kontakt);
}
}  // namespace

bool Ersteller::DoWork(IBeleg* beleg, const Y_AufmassExportSettings& settings) {
  if (!beleg || !m_root || HasToAbort()) return false;
  // The gaps are filled in this copy and not in the caller's settings; the position builder later
  // gets the completed copy.
  m_settings = settings;
  if (settings.GetLanguage().IsEmpty()) m_settings.SetLanguage(beleg->GetMandantenIsoSprachCode());
  if (settings.GetLangtextFormat().IsEmpty()) m_settings.SetLangtextFormat(Y_AtLangtextExportFormat::String());
  const bool ok = YExport(*beleg, GetError(), [&] { return beleg->Visit(*this); });
  // The result of the visit is held back: an abort counts as failure whatever the visit returned,
  // while without one the tree is logged for a failed export as well.
  if (HasToAbort()) return false;
  Y_YappfwModulHelper::LogXMLData(L"Aufmassdata", L"LOG_AUFMASSDATA", m_root);
  return ok;
}

bool Ersteller::VisitAngebot(Y_Angebot* beleg) { return VisitBeleg(beleg); }
bool Ersteller::VisitAuftrag(Y_Auftrag* beleg) { return VisitBeleg(beleg); }

bool Ersteller::VisitBeleg(const IBeleg* beleg) {
  if (!beleg || !m_root) return false;
  const Y_VkVorgang* const vorgang = beleg->GetVorgang();
  if (!vorgang) return YFail(GetError(), L"ERR_CASESVC_VORGANG_NOTFOUND");
  const bool ok = AddFileHeader(*beleg, *vorgang);
  // The call stands to the left of && so that the project is written even when the header failed;
  // the other way round it would be skipped.
  return AddProjectData(*beleg, *vorgang) && ok;
}

// Process and document are named here and again in the project block. Both places read the same
// getters, so VorgangId equals project_id and BelegId equals document_id; a change in one place
// belongs in the other too.
bool Ersteller::AddFileHeader(const IBeleg& beleg, const Y_VkVorgang& vorgang) {
  Y_BelegAufmassHeader header;
  header.SetIsoLanguage(beleg.GetMandantenIsoSprachCode());
  header.SetIsoCurrency(beleg.GetMandantenWaehrung().GetIsoCode());
  header.GpId = vorgang.GetGpId();
  header.GpNummer = vorgang.GetKundenNummer();
  header.VorgangId = vorgang.GetKid();
  header.VorgangsNummer = vorgang.GetVorgangsNummer();
  header.BelegId = beleg.GetKid();
  header.BelegNummer = beleg.GetBelegNummer();
  header.BelegArt = beleg.GetBelegArt().Get();
  return Y_BelegAufmassHelper::WriteBelegAufmassDataFileHeader(m_root, header);
}

// ---- The process

bool Ersteller::AddProjectData(const IBeleg& beleg, const Y_VkVorgang& vorgang) {
  Item& project = m_root->AddNew<Item>(L"project");
  project.AddItem(L"project_id", vorgang.GetKid());
  project.AddItem(L"project_id_extsys", vorgang.GetExtSysKey());
  project.AddItem(L"project_number", vorgang.GetVorgangsNummer());
  project.AddItem(L"project_description", vorgang.GetBezeichnung(IRTFStream::GetNewLineText()));
  AddCustomerData(vorgang, project.AddNew<Item>(L"project_customer"));
  // Relations that are neither architect nor "Sonstiges" are left out. If none remains, the
  // sequence is present but empty.
  Sequence& partners = project.AddNew<Sequence>(L"project_related_partners");
  for (const Y_GpToGpRelation& relation : vorgang.GetGpRelationen())
    if (relation.IsRelationTypeArchitekt() || relation.IsRelationTypeSonstiges())
      AddPartnerData(relation, partners.AddNew<Item>(L"project_partner"));
  // Customer and partners report no failure, so the document alone decides the result.
  return AddDocumentData(beleg, project);
}

void Ersteller::AddCustomerData(const Y_VkVorgang& vorgang, Item& customer) {
  customer.AddItem(L"customer_id", vorgang.GetGpId());
  customer.AddItem(L"customer_id_extsys", Y_LStringW());  // partners have no such key
  customer.AddItem(L"customer_number", vorgang.GetKundenNummer());
  AddAddress(customer.AddNew<Item>(L"customer_address"), vorgang.GetAnschrift(), vorgang.GetItKontakte());
}

// Number, address and contacts all come from the relation; no partner is loaded here.
void Ersteller::AddPartnerData(const Y_GpToGpRelation& relation, Item& partner) {
  partner.AddItem(L"partner_id", relation.GetGp());
  partner.AddItem(L"partner_id_extsys", Y_LStringW());
  partner.AddItem(L"partner_relationship", relation.GetRelationType());
  partner.AddItem(L"partner_number", relation.GetGpIdentnummer());
  AddAddress(partner.AddNew<Item>(L"partner_address"), relation.GetGpAnschrift(), relation.GetGpItKontaktListe());
}

// ---- The document

bool Ersteller::AddDocumentData(const IBeleg& beleg, Item& project) {
  Item& document = project.AddNew<Item>(L"document");
  document.AddItem(L"document_id", beleg.GetKid());
  document.AddItem(L"document_id_extsys", beleg.GetExtSysKey());
  document.AddItem(L"document_type", beleg.GetBelegArt().Get());
  document.AddItem(L"document_number", beleg.GetBelegNummer());
  document.AddItem(L"document_description", beleg.GetBezeichnung(IRTFStream::GetNewLineText()));
  document.AddItem(L"document_date", beleg.GetBelegDatum());
  AddDocumentAddress(beleg, document);
  AddDeliveryAddress(beleg, document);
  AddTargetDates(beleg, document);
  // Kept until the positions are written: a note that fails makes the result false but costs no
  // positions.
  const bool ok = AddDocumentNote(beleg, document);
  return AddPositionData(*beleg.GetPositionsDaten(), document) && ok;
}

// Both addresses of the document draw on one contact list. The member function picks the contacts
// of this address, so one contact may appear under both addresses or under neither.
void Ersteller::AddDocumentAddress(const IBeleg& beleg, Item& document) {
  AddAddress(document.AddNew<Item>(L"document_address"), beleg.GetAnschrift(), beleg.GetItKontakte(),
             &Y_ItKontakt::IsAdressenVerbindung);
}

void Ersteller::AddDeliveryAddress(const IBeleg& beleg, Item& document) {
  AddAddress(document.AddNew<Item>(L"document_delivery_address"), beleg.GetLieferAnschrift(), beleg.GetItKontakte(),
             &Y_ItKontakt::IsLieferAdressenVerbindung);
}

void Ersteller::AddTargetDates(const IBeleg& beleg, Item& document) {
  const Y_BelegTerminListe& termine = beleg.GetPlanungsDaten(true).GetTermine();
  // Pairs the name used in the file with the date. Dates that are not set are dropped: with just a
  // delivery and an installation date the sequence gets two entries, in the order of this table.
  const std::pair<Y_LStringW, Y_Termin> gesuchte[] = {{L"delivery_date", termine.GetLieferTermin()},
                                                      {L"installation_date", termine.GetMontageTermin()},
                                                      {L"measurement_date", termine.GetAufmassTermin()},
                                                      {L"production_start", termine.GetFertigungsBeginn()}};
  Sequence& dates = document.AddNew<Sequence>(L"document_target_dates");
  for (const auto& [art, termin] : gesuchte)
    if (termin.IsSet()) AddDueDate(&dates, termin, art);
}

bool Ersteller::AddDocumentNote(const IBeleg& beleg, Item& document) {
  return AddSingleLanguageText(beleg.GetNotiz(), document.AddNew<Item>(L"document_note"));
}

bool Ersteller::AddPositionData(Y_PosTab& posTab, Item& document) {
  // The document item becomes the root of the inner builder, and the worker thread is handed on
  // for its progress and abort checks. Its errors gather in its own object, so they have to be
  // passed on before it goes out of scope.
  Y_PosTabAufmassDatenErsteller positionen(m_workSpace, &document, GetWorkerThread());
  if (positionen.DoWork(&posTab, m_settings)) return true;
  return YFail(GetError(), positionen.GetError());
}
