/*
 * Fills exchange items with the blocks that recur in measurement data: an address, a contact, a
 * due date and the note of a piece. The functions share no state and write only into the target
 * that the caller hands in; without one they return false before anything is written.
 */
#include "lumo/measurement/YAufmassDatenBasis.h"

#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/core/YContains.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YItKontakt.h"
#include "platform/trade/YTermin.h"

namespace {
// Phone_Liefer and Phone_Rechnung both become Phone, and likewise for the other three families. A
// kind that belongs to none of them comes back unchanged.
Y_AtVerbindungsArt OhneZweck(const Y_AtVerbindungsArt& art) {
  using Art = Y_AtVerbindungsArt;
  // The general kind has to stand first in its row, since that column is what is returned.
  const Art familien[][3] = {{Art::Phone(), Art::Phone_Liefer(), Art::Phone_Rechnung()},
                             {Art::Mobil(), Art::Mobil_Liefer(), Art::Mobil_Rechnung()},
                             {Art::EMail(), Art::EMail_Liefer(), Art::EMail_Rechnung()},
                             {Art::Fax(), Art::Fax_Liefer(), Art::Fax_Rechnung()}};
  for (const auto& familie : familien)
    if (YContains(familie, art)) return familie[0];
  return art;
}
}  // namespace

bool Y_AufmassDatenBasis::AddAnschrift(Item* item, const Y_Anschrift& anschrift) {
  if (!item) return false;
  const std::pair<Y_LStringW, Y_LStringW> werte[] = {
      {L"salutation", anschrift.GetAnrede()},
      {L"first_name", anschrift.GetVorname()},
      {L"name", anschrift.GetName()},
      {L"additional", anschrift.GetZusatz()},
      {L"additional_2", anschrift.GetZusatz2()},
      {L"street", anschrift.GetStrasse()},
      {L"postbox", anschrift.GetPostfach()},
      {L"postcode", anschrift.GetPlzStrasse()},
      {L"postcode_address", anschrift.GetPlzPostfach()},  // of the postbox
      {L"city", anschrift.GetOrt()},
      {L"country", anschrift.GetLand() ? anschrift.GetLand()->GetKurzBez() : Y_LStringW()},
      {L"country_iso", anschrift.GetLandIso2Key()}};
  for (const auto& [key, wert] : werte) item->AddItem(key, wert);
  return true;
}

bool Y_AufmassDatenBasis::AddItConnection(Item* item, const Y_ItKontakt* kontakt) {
  // The chain stops at the first value that cannot be added; those added before it stay in the
  // item.
  return item && kontakt &&
         item->AddItem(L"connection_type", OhneZweck(Y_AtVerbindungsArt(kontakt->GetVerbindungsArt())).Get()) &&
         item->AddItem(L"connection_sequence", kontakt->GetWert()) &&
         item->AddItem(L"connection_comment", kontakt->GetKommentar());
}

bool Y_AufmassDatenBasis::AddDueDate(Sequence* termine, const Y_Termin& termin, const Y_LStringW& art) {
  if (!termine) return false;
  Item& item = termine->AddNew<Item>(L"duedate");
  item.AddItem(L"date_type", art);
  item.AddItem(L"date_start", termin.GetStart());
  item.AddItem(L"date_end", termin.GetEnd());
  // The week is that of the start alone: a term that runs from week 12 into week 13 is given as
  // 12.
  item.AddItem(L"date_week_of_year", termin.GetStart().GetKW());
  return item.AddItem(L"date_comment", termin.GetBemerkung());
}

bool Y_AufmassDatenBasis::AddPieceNote(const Y_SingleLanguageRTFText& notiz, Y_ExchangeItem* parent, Y_Error& error) {
  Item* const item = YItemClass(parent);
  if (!item) return false;
  Y_LStringW text;
  // The reasons are collected apart, so that the caller's error gets them below one general
  // message.
  Y_Error gruende;
  if (notiz.GetText(text, gruende)) return item->AddItem(L"piece_note", text);
  return YFail(error, L"STD_ERROR", {L"error converting from RTF Stream to String"}, gruende);
}
