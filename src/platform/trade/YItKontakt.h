#pragma once
#include "platform/core/YObjArray.h"
#include "platform/core/YRecord.h"
#include "platform/fwd.h"
#include "platform/trade/YAtVerbindungsArt.h"

class Y_ItKontakt : public Y_Record {  // telephone number, mail address …: "type", "value", "comment"
  Y_RECORD(Y_ItKontakt)
  Y_ItKontakt() = default;
  Y_ItKontakt(const Y_AtVerbindungsArt& art, const Y_LStringW& wert);
  Y_LStringW GetVerbindungsArt() const;                                     // the key text
  Y_LStringW GetVerbindungsArtT() const;                                    // the display text
  bool SetVerbindungsArt(const Y_LStringW& key, Y_Error* error = nullptr);  // false: unknown, unchanged
  Y_FIELD(Y_LStringW, Wert)
  Y_FIELD(Y_LStringW, Kommentar)
  bool IsAdressenVerbindung() const { return !IsLieferAdressenVerbindung(); }  // every kind but the delivery kinds
  bool IsLieferAdressenVerbindung() const;                                     // a delivery kind

 private:
  Y_AtVerbindungsArt m_art;
};
class Y_ItKontaktListe : public Y_ObjArray<Y_ItKontakt> {
 public:
  int GetAnzahl() const;
  const Y_ItKontakt* GetItKontaktAt(int index) const;                               // null outside
  const Y_ItKontakt* GetFirstItKontaktOfType(const Y_AtVerbindungsArt& art) const;  // null: none
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;
};
