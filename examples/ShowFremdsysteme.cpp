// What production, a CRM system and other readers are told about the order.
#include "Buero.h"
#include "Dateien.h"
#include "Print.h"
#include "Show.h"
#include "lumo/crm/YBelegCrmDatenErsteller.h"
#include "lumo/crm/YBelegLeistungserklaerungsDatenErsteller.h"
#include "lumo/crm/YBelegVekaIpsDatenErsteller.h"
#include "lumo/evaluation/YBelegAuswertDatenErsteller.h"
#include "lumo/provisioning/YBelegBereitstellungsDatenErsteller.h"
#include "platform/appfw/YAtVKBelegArt.h"

void ShowFremdsysteme(Buero& buero, const std::filesystem::path& folder) {
  Title(L"Daten für andere Systeme");
  IBeleg& auftrag = buero.GetBeleg(Y_AtVKBelegArt::Auftrag());
  IWorkSpace* const workSpace = buero.GetVorgang().GetWorkSpace();
  // The creators share no common DoWork signature, so whatever each one needs beyond the order is
  // passed on through argumente. The creator is a temporary that lives until the call returns,
  // long enough for its exchange data to be written.
  const auto schreibe = [&](const Y_LStringW& wofuer, const Y_LStringW& name, auto&& ersteller,
                            const auto&... argumente) {
    Verlange(ersteller.DoWork(&auftrag, argumente...), "Daten erstellen", ersteller.GetError());
    SchreibeXml(wofuer, *ersteller.GetExchangeData(), folder / name.ToUtf8());
  };

  // The evaluation and the CRM file get the same two formats for texts and pictures.
  const auto texte = Y_AtLangtextExportFormat::String();
  const auto bilder = Y_AtPictureExportFormat::Binaer();
  schreibe(L"Auswertung", L"auswertung.xml", Y_BelegAuswertDatenErsteller(nullptr), texte, bilder);
  schreibe(L"CRM", L"crm.xml", Y_BelegCrmDatenErsteller(nullptr), texte, bilder);
  schreibe(L"IPS-Auftrag", L"ips.xml", Y_BelegVekaIpsDatenErsteller(workSpace, nullptr), Y_VekaIpsExportSettings());

  using Fertigung = Y_BelegBereitstellungsDatenErsteller;
  // Here the creator already gets its mode in the constructor; the view and the flag go to DoWork.
  schreibe(L"Fertigung", L"bereitstellung.xml", Fertigung(workSpace, Fertigung::Mode_AlleEintraege, nullptr),
           Y_LumoAnsicht::Mandant(), true);

  Y_LeistungserklaerungsSettings hersteller;
  hersteller.SetFirma(L"Fensterbau");
  hersteller.SetSpracheIso(L"de");
  // The creator is given the address of this item, so it has to be declared out here, where it
  // outlives both DoWork and the writing of the file.
  Y_ExchangeItemClass erklaerungen(L"leistungserklaerungen");
  schreibe(L"Leistungserklärungen", L"leistungserklaerungen.xml",
           Y_BelegLeistungserklaerungsDatenErsteller(workSpace, &erklaerungen, nullptr), hersteller);
}
