#include "lumo/totalstable/YZuAbschlagEntry.h"

#include "lumo/process/YZuAbschlagInfoManager.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "platform/trade/YZuAbschlag.h"

bool Y_ZuAbschlagEntry::CopyFrom(const Y_ZuAbschlag* vorlage) { return CopyBaseDataFrom(vorlage); }
bool Y_LieferartEntry::CopyFrom(const Y_Lieferart* vorlage) { return CopyBaseDataFrom(vorlage); }

void Y_FreierZuAbschlag::Fields(Y_Fields& f) {
  Y_ZuAbschlagVorMwstEntry::Fields(f);
  f.Version(ClassName(), 1);
}

Y_SumTabEntry::Zellen Y_FreierZuAbschlag::GetZellen(Y_LumoAnsicht ansicht) const {
  Zellen zellen = Y_SumTabEntry::GetZellen(ansicht);
  zellen.Info = Y_ZuAbschlagInfoManager::GetSymbole({.error = HasError(), .variabel = IsVariabel()});
  return zellen;
}
