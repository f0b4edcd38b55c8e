#pragma once
#include "platform/core/YID.h"
#include "platform/fwd.h"

class Y_StubErsteller;
class Y_VkVorgang;

// The process administration of the example host, behind the service gateway: the list of processes and documents with
// their dates, and the payments that came in. It keeps them in memory, and knows no free fields.
namespace Vorgaenge {
void Register();  // as the module "casesvc", with an empty list

// After each saved change, with the creator of that event: Melde(Y_StubErstellerBelegNeu(kid), vorgang, error).
bool Melde(Y_StubErsteller&& ersteller, Y_VkVorgang& vorgang, Y_Error& error);
const Y_ExchangeItemClass* GetStub(const Y_ID& kid);  // of a process or a document; null: not listed
void Buche(const Y_ZahlungsEingang& eingang);         // for a listed document
bool HasEingang(const Y_ID& beleg);                   // somebody has paid for it
}  // namespace Vorgaenge
