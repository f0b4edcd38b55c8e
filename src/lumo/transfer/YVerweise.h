#pragma once
#include "lumo/fwd.h"
#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

// Where a process, its documents and their lines refer to master data. The sender walks these places to name the
// records in the header, the receiver to put his own ids there: so neither can know a place that the other forgets.
class Y_Verweise {
 public:
  using Liste = Y_HeaderListe;
  // Gets each id of a record, and may change it. key: that of the record, where the place keeps it beside the id.
  using Besuch = std::function<void(Liste liste, Y_ID& kid, const X_String& key)>;
  explicit Y_Verweise(Besuch besuch) : m_besuch(std::move(besuch)) {}

  // Each without what it holds: documents, tables, lines, entries below
  void Von(Y_VkVorgang& vorgang) const;  // but for partner, regions and sales area, which the header has apart
  void Von(IBeleg& beleg) const;
  void Von(IPosTabEntry& entry) const;
  void Von(Y_SumTab& table) const;
  void Von(ISumTabEntry& line) const;
  void Von(IAbzTabEntry& row) const;

  static void SetPartnerUndRegionen(Y_VkVorgang& vorgang, const Y_ID& gp, const Y_ID& mandantenRegion,
                                    const Y_ID& gpRegion);
  static const X_Id& GetVertriebsGebietId(const IBeleg& beleg);
  static bool HasPositionen(const IBeleg& beleg);  // in its position table; the others have another table
  // Each document in turn, up to the first that cannot be read or fails, which is named in the error.
  static bool VisitBelege(Y_VkVorgang& vorgang, IBelegVisitor& visitor, Y_Error& error, const IWorkerThread* thread);

 private:
  void VisitKid(Liste liste, Y_ID& kid, const X_String& key = {}) const;
  void VisitKid(Liste liste, X_Id& kid, const X_String& key = {}) const;
  template <class Id>
  void VisitKid(Liste liste, const Id& kid, auto setze, const X_String& key) const;
  void Von(Y_Anschrift& anschrift) const;
  void Von(Y_MwstSettings& mwst) const;
  void Von(Y_MWSTTabelle& tabelle) const;
  void Von(Y_KalkSchema& schema) const;
  void Von(Y_RabattEinstellungen& rabatt) const;
  void Von(Y_BelegEinstellungen& einstellungen) const;
  void Von(Y_NettoSummenListe& summen) const;
  void Von(Y_RabattSummenListe& summen) const;
  void VonKontierung(IPosTabEntry& entry) const;
  void VonArt(IPosTabEntry& entry) const;
  void VonAbzug(ISumTabEntry& line) const;

  const Besuch m_besuch;
};
