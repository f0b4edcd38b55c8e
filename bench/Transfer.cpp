// A purchase order of windows with a handle each, into its file and out of it, and the files of other programs.
#include "Fenster.h"
#include "Growth.h"
#include "support/FremdeDateien.h"
#include "support/TestTransfer.h"

namespace {
class Firma : public TestTransfer {
 public:
  explicit Firma(int positionen) : m_positionen(positionen) {
    m_bestellung.SetTransferNummer(Y_LStringW(L"K-100"));
    // Lies needs m_datei, so the order is sent once before any job runs. If filling or sending
    // fails, Verlange throws and there is no Firma.
    Verlange(AddFenster(m_bestellung, positionen, 1) && Schreibe(), "filling");
    const std::string griff = FremdeDateien::Zubehoer("1", "GRIFF", "11");
    // The lines of the foreign files are made once and shared: LiesGutmann and LiesShop wrap the
    // same windows, LiesOrgadata the doors.
    for (int i = 1; i <= positionen; ++i) {
      m_fenster += FremdeDateien::Fenster(std::to_string(i), "1200", "1400", 2, "480", griff);
      m_tueren += FremdeDateien::Tuer(std::to_string(i), "SONDER");
    }
  }

  // Replaces the file that Lies reads; an empty one counts as a failure.
  bool Schreibe() { return !(m_datei = Sende(m_bestellung)).empty(); }
  bool Lies() { return IstGanz(Empfange(m_datei)); }
  bool LiesGutmann() { return IstGanz(Empfange(FremdeDateien::Bestellung("GUTMANN", m_fenster))); }
  bool LiesShop() { return IstGanz(EmpfangeVomShop(FremdeDateien::Bestellung("WEBSHOP", m_fenster))); }
  bool LiesOrgadata() { return IstGanz(Empfange(FremdeDateien::Orgadata("logikal", m_tueren))); }

 private:
  // No document at all is a failure, too. The handles must stay inside their windows: 3 windows
  // with a handle each have to arrive as 3 positions, and 6 would fail.
  bool IstGanz(const std::unique_ptr<Y_InTransferBeleg>& beleg) const {
    return beleg && !beleg->ContainsImportedPositionen() && beleg->GetPositionsDaten()->Anzahl() == m_positionen;
  }

  const int m_positionen;
  Y_OutTransferBeleg& m_bestellung = *Neu(L"Y_AusgehendeBestellung").GetOutTransferBeleg();
  std::string m_datei, m_fenster, m_tueren;
};

const Growth<Firma> s_transfer{{"Send", "send an order", &Firma::Schreibe},
                               {"Receive", "receive an order", &Firma::Lies},
                               {"ReceiveGutmann", "read a Gutmann file", &Firma::LiesGutmann},
                               {"ReceiveFromShop", "read an order of the web shop", &Firma::LiesShop},
                               {"ReceiveOrgadata", "read an Orgadata file", &Firma::LiesOrgadata}};
}  // namespace
