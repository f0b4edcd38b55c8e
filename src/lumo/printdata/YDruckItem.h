#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"

// What all print data write alike. They keep their shape: a key that has nothing to show is there, with a null value.
namespace Y_DruckItem {

// The three addresses and the contacts of a document or a process
bool AddAnschriften(Y_ExchangeItemClass& item, const Y_LStringW& ersterKey, const auto& quelle) {
  bool ok = YAddObject(item, ersterKey, quelle.GetAnschrift());
  ok &= YAddObject(item, L"lieferanschrift", quelle.GetLieferAnschrift());
  ok &= YAddObject(item, L"rechnungsanschrift", quelle.GetRechnungsAnschrift());
  return YAddList(item, L"itkontaktliste", quelle.GetItKontakte()) && ok;
}

// A record of master data, by short name and designation; it may be null.
struct Keys {
  Y_LStringW Schluessel, Bezeichnung;
};
inline constexpr Keys WarenGruppe{L"warengruppenschluessel", L"warengruppenbezeichnung"};
void AddStammsatz(Y_ExchangeItemClass& item, const Keys& keys, const Y_Stammsatz* satz);
void AddKonten(Y_ExchangeItemClass& item, const IBeleg& beleg);  // its revenue account and cost centre
struct Zuordnungen {
  Y_ID WarenGruppe;
  X_Id ProvisionsGruppe;  // null: its keys are left out
  Y_ID ErloesKonto, KostenStelle;
};
void AddZuordnungen(Y_ExchangeItemClass& item, const Zuordnungen& ids);

void AddBearbeiter(Y_ExchangeItemClass& item, const Y_LStringW& key, const IUser* user);  // and the key with "id"
void AddBelegNummer(Y_ExchangeItemClass& item, const IBeleg& beleg);                      // and its title
void AddVorgangsNummer(Y_ExchangeItemClass& item, const Y_VkVorgang& vorgang);            // and title and folder
void AddBaunummern(Y_ExchangeItemClass& item, const IPositionEntry& position);
// What a construction has to meet ("anforderungen"), and what it does ("eigenschaften")
bool AddLeistung(Y_ExchangeItemClass& item, const Y_KonstruktionsEntry& konstruktion);

// The dates of a document, as the host has them now
enum class Termine { NurLieferung, Alle, MitDenenDerModule };  // each takes in those before it
bool AddTermine(Y_ExchangeItemClass& item, const IBeleg& beleg, Termine welche);

// Due date, amounts and steps of a cash discount. False: its amounts cannot be computed.
bool AddSkonto(Y_ExchangeItemClass& item, const Y_SkontoZahlungsBedingung& skonto, Y_LumoAnsicht ansicht);
const Y_Stammsatz* FindZahlungsBedingung(const Y_Zahlung* zahlung);  // null: none

}  // namespace Y_DruckItem
