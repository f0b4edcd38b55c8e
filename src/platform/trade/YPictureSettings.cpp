#include "platform/trade/YPictureSettings.h"

#include "platform/trade/YEinheitenUmrechner.h"

void Y_PictureSettings::SetDefaults() {
  const int seite = Y_GUIUnitConverter::MMToTwips(40);
  m_ExportKind = Y_AtPictureExportKind::All();
  m_ExportFormat = Y_AtPictureExportFormat::Binaer();
  m_DestDir = {};
  m_Size = {seite, seite};
  m_Colours = 256;
  m_DrawOptions = {};
  m_DrawOptions.SetBackgroundColor(Y_ColorValue{255, 255, 255});
}

void Y_PictureSettings::Fields(Y_Fields& f) {
  int stretchMode = m_DrawOptions.GetStretchMode(), bezug = m_DrawOptions.GetDimensioningReference(),
      ebene = m_DrawOptions.GetDimensioningLevel();
  Y_ColorValue farbe = m_DrawOptions.GetBackgroundColor();
  f.Version(L"Y_PictureSettings", 1);
  f(L"exportkind", m_ExportKind);
  f(L"exportformat", m_ExportFormat);
  f(L"verzeichnis", m_DestDir);
  f(L"breite", m_Size.width);
  f(L"hoehe", m_Size.height);
  f(L"farben", m_Colours);
  f(L"stretchmode", stretchMode);
  f(L"hintergrundrot", farbe.red);
  f(L"hintergrundgruen", farbe.green);
  f(L"hintergrundblau", farbe.blue);
  f(L"bemassungsbezug", bezug);
  f(L"bemassungsebene", ebene);
  m_DrawOptions.SetStretchMode(stretchMode);
  m_DrawOptions.SetBackgroundColor(farbe);
  m_DrawOptions.SetDimensioningReference(bezug);
  m_DrawOptions.SetDimensioningLevel(ebene);
}
