/*
 * Drives the reading of an exchange document: ReadBeleg stores the root, checks the version and
 * visits the document, and VisitBeleg hands it to Importiere of the derived format. The shared
 * steps read from m_quelle, so they work only after ReadBeleg has set it, and they collect their
 * errors in m_error.
 */
#include "lumo/transfer/YBelegEinleserBasis.h"

#include "lumo/documents/YEingehenderAustauschBeleg.h"
#include "lumo/postab/YPosTab.h"
#include "platform/appfw/YRequired.h"

using Self = Y_BelegEinleserBasis;

bool Self::ReadBeleg(IBeleg* beleg, Y_ExchangeItemClass* root, const Y_LStringW& versionsKey, int version) {
  m_quelle = root;
  // A cancellation is no fault of the file, and YReadItem would report one.
  return beleg && CheckVersion(versionsKey, version) && !HasToAbort() &&
         YReadItem(root, m_error, [&] { return beleg->Visit(*this) || HasToAbort(); }) && !HasToAbort();
}

bool Self::VisitBeleg(IBeleg& beleg) {
  Y_InTransferBeleg* const eingang = beleg.GetInTransferBeleg();
  if (eingang && Reads(*eingang)) return m_quelle && Importiere(*eingang);
  return YFail(m_error, L"ERF_ERR_TRANSFERBELEGSRC_INVALID_KEY");
}

const Y_ExchangeItem* Self::Require(const Y_LStringW& name) {
  const Y_ExchangeItem* const item = m_quelle->GetItem(name);
  if (!item) m_error.AddTailErrKey(L"YAPPFW_ERR_MISSING_XITEM", {name});
  return item;
}

bool Self::ImportKennung(Y_InTransferBeleg& beleg) {
  bool ok = ImportiereBelegBezeichnungAusXML(&beleg, m_quelle, m_error);
  ok &= ImportiereSrcBelegNummerAusXML(&beleg, m_quelle, m_error);
  // The call stands before ok so that it runs even when an earlier step has failed.
  return ImportiereTransferNummerAusXML(&beleg, m_quelle, m_error) && ok;
}

bool Self::ImportNachfolgerArt(Y_EingehenderAustauschBeleg& beleg) {
  Y_LStringW key;
  Y_AtVKBelegArt art;
  if (!YReadRequired(*m_quelle, L"ref_beleg_art", key, &m_error) || !art.Set(key, &m_error)) return false;
  beleg.SetNachfolgerBelegArt(art);
  return true;
}

bool Self::ImportierePosTab(IBeleg& beleg, Y_TransferDatenBasis& einleser, const std::function<bool(Y_PosTab*)>& lies) {
  // Reading fills a copy; the document gets it only if lies and the takeover of the reader's
  // result succeed.
  auto kopie = beleg.GetPositionsDaten()->CreateCopy(nullptr);
  return TakeOver(lies(kopie.get()), einleser) && beleg.GetPositionsDaten()->TakeArbeitsKopie(std::move(kopie));
}
