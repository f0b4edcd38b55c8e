#pragma once
#include "host/Artikel.h"
#include "host/Belegkette.h"
#include "host/Technik.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"

// A clerk's desk: one process, and what the screens of a host do with it. A step that fails throws; its reasons have
// gone to the host's error handler.
class Buero {
 public:
  Buero(IWorkSpace& workSpace, const Y_ID& partner, const Y_LStringW& nummer, const Y_LStringW& bezeichnung);
  explicit Buero(Y_VkVorgang& vorgang) : m_vorgang(&vorgang) {}  // one that was opened again
  Y_VkVorgang& GetVorgang() const { return *m_vorgang; }

  // A new document with its defaults; referenz: the order or the invoice that it belongs to. Orders and contracts have
  // none.
  template <class Beleg>
  Beleg& Neu(const Y_LStringW& nummer, const IBeleg* referenz = nullptr) {
    return dynamic_cast<Beleg&>(Neu(Beleg::StaticClassName(), nummer, referenz));
  }
  // The same quote, order or invoice again, dated today, for the same customer and on the same terms
  IBeleg& Kopiere(const IBeleg& beleg, const Y_LStringW& nummer);
  IBeleg& GetBeleg(const Y_AtVKBelegArt& art) const;  // the first of its kind

  // Lines at the end of a document, filled by the technique module and the article module
  IPositionEntry& AddFenster(IBeleg& beleg, const Technik::Entwurf& entwurf, int stueck);
  IPositionEntry& AddVariante(IPositionEntry& fenster, const Technik::Aenderung& aenderung);  // of all its pieces
  IPositionEntry& AddArtikel(IBeleg& beleg, const Y_ID& artikel, int stueck);
  IPositionEntry& AddRollladen(IBeleg& beleg, double breite, double hoehe, int stueck);  // a technical article
  void AddZubehoer(IPositionEntry& position, const Y_ID& artikel);

  // Another size. An article is measured anew here, what is drawn by the technique module there.
  void Miss(IPositionEntry& position, const Artikel::Masse& masse);
  // A window in another colour, or with a shutter that it did not have. What was agreed for it stays.
  void Zeichne(IPositionEntry& fenster, const Technik::Aenderung& aenderung);

  // All that is open, or some pieces; with the discounts on the totals
  void Uebernimm(IBeleg& ziel, IBeleg& vorgaenger);
  void Uebernimm(IBeleg& ziel, IPositionEntry& position, const Y_StkUebDataListe& stuecke);

  // The links of a chain of invoices. Neu has done it with a partial or a final invoice; with a down payment it comes
  // right after, when that has been told whether it is for pieces.
  void SetzeFort(Y_AbschlagsZahlung& abschlag);
  void SetzeFort(Y_KettenRechnung& rechnung);

  // What the customer has held back for the warranty, of a plain invoice, or of a final one and the partial ones before
  // it. He pays it when he gets a guarantee.
  IBeleg& BerechneEinbehalt(const IBeleg& letzte, const Y_LStringW& nummer);

  // Others may rest on a document: they have its windows, or deduct or refund what it asks for. Then it stays, and so
  // does one for which money has come in: nobody would deduct that any more. Else its windows go back where they came
  // from, and the period that it has billed of a contract is due again.
  bool IsLoeschbar(const IBeleg& beleg) const;
  void Loesche(IBeleg& beleg);
  // The same for a line. An order keeps one of which a piece is delivered or billed. A contract does not, since it
  // bills the line until then.
  void Loesche(IPositionEntry& position);

  // After a change that was not made by the desk: the totals of the document, which is to be saved
  void Aktualisiere(IBeleg& beleg);
  // The process and its edited documents, all or nothing: refused when a colleague was faster, or when money has come
  // in for one that was deleted here.
  void Speichere();
  void HoleStand();  // what he has saved. The own changes of documents stay, also deletions, to be saved now.

 private:
  // fuelle: with what it has to have before its first save
  IBeleg& Neu(const Y_LStringW& className, const Y_LStringW& nummer, const IBeleg* referenz,
              const std::function<void(IBeleg&)>& fuelle = {});
  IBeleg& LegeAn(std::unique_ptr<IBeleg> neu, const std::function<void(IBeleg&)>& beginne);
  void Beginne(IBeleg& ziel, IBeleg* vorgaenger);
  void OeffneEingang(IBeleg& eingang);
  bool Sichere();
  IPositionEntry& Add(IBeleg& beleg, std::unique_ptr<IPositionEntry> position);

  Y_VkVorgang* m_vorgang;    // the workspace's
  Y_Kid_Array m_geloeschte;  // since it was saved
};

void Verlange(bool gelungen, const char* schritt);  // throws unless it has succeeded
void Verlange(bool gelungen, const char* schritt, const Y_Error& gruende);
