// A small host program: what a newcomer runs first. It starts the library, fills the master data of a small window
// maker into a database file, reads them back, and measures and prices a window.
#include <filesystem>
#include <iostream>

#include "Fenster.h"
#include "Host.h"
#include "Print.h"
#include "platform/core/YError.h"
#include "platform/core/YFormatServer.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YStammdaten.h"

namespace {
void ShowMandant() {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  Title(mandant->GetName());
  for (const auto* satz : YGetWaehrungsServer()) {
    const Y_Waehrung& waehrung = satz->GetWert();
    const Y_Preis preis(1234.565, &waehrung);
    Row(waehrung.GetBezeichnung(), waehrung.CreateFormat().ToString(preis.GetValue()),
        L"1 EUR = " + MakeString(waehrung.GetUmrechnungswert(), 4) + L" " + waehrung.GetIsoCode());
  }
}

void ShowEinheiten() {
  Title(L"Einheiten");
  for (const IEinheit* einheit : YGetEinheitenServer()) {
    const IEinheit* basis = YGetEinheitenServer().GetBasisEinheit(einheit->GetBasisEinheitKey());
    Y_Menge menge(1200, einheit);
    const Y_LStringW text = menge.ToString() + L" " + einheit->GetKurzBez();
    menge.SetEinheit(basis, true);
    Row(einheit->GetLangBez(), text,
        einheit == basis ? Y_LStringW() : L"= " + menge.ToString() + L" " + basis->GetKurzBez());
  }
}

void ShowMehrwertsteuer() {
  Title(L"Mehrwertsteuer");
  for (const IMWSTKey* key : YGetMWSTKeySystemServer()) Row(key->GetKurzBez(), key->GetLangBez());
}

void ShowSchemata() {
  for (const auto* satz : YGetKalkSchemaServer()) {
    Title(satz->GetLangBez());
    for (const Y_KalkZuschlag& zuschlag : satz->GetWert().GetConstKalkZuschlagIterator())
      Row(zuschlag.IsVordefiniert() ? Text(zuschlag.GetKalkBezeichnung()) : zuschlag.GetKalkBezeichnung(),
          MakeString(zuschlag.GetSatz(), 1) + L" %", zuschlag.GetArt().GetT());
  }
  for (const auto* satz : YGetRabattSchemaServer()) {
    Title(satz->GetLangBez());
    for (const Y_Rabatteintrag& eintrag : satz->GetWert().GetConstEintragsIterator())
      Row(eintrag.GetKey(), MakeString(eintrag.GetProzent(), 1) + L" %",
          eintrag.IsArtikel() ? Y_LStringW(L"für den Artikel") : L"für die Rabattgruppe");
  }
  Title(L"Warengruppen");
  for (const IWarenGruppe* gruppe : YGetWarenGruppenServer()) Row(gruppe->GetKurzBez());
}
}  // namespace

int main(int argc, char** argv) {
  const std::string file = argc > 1 ? argv[1] : (std::filesystem::temp_directory_path() / "lumo-example.db").string();
  Host host;
  Y_Error error;
  if (!host.Start(Y_FileName(Y_LStringW::FromUtf8(file)), error)) {
    std::cerr << error.ToString().ToUtf8() << '\n';
    return 1;
  }
  ShowMandant();
  ShowEinheiten();
  ShowMehrwertsteuer();
  ShowSchemata();
  if (!ShowFenster(host.GetWorkSpace(), error)) {
    std::cerr << error.ToString().ToUtf8() << '\n';
    return 1;
  }
  std::cout << "\nDatenbank: " << file << '\n';
}
