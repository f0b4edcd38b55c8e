/*
 * Gives the settings for picture export their defaults and maps them to named fields. Size and
 * draw options are stored piece by piece, under keys of their own.
 */
#include "platform/trade/YPictureSettings.h"

#include "platform/trade/YEinheitenUmrechner.h"

void Y_PictureSettings::SetDefaults() {
  m_ExportKind = Y_AtPictureExportKind::All();
  m_ExportFormat = Y_AtPictureExportFormat::Binaer();
  m_DestDir = {};
  m_Size = Y_GUIUnitConverter::GetSquare(40);
  m_Colours = 256;
  m_DrawOptions = {};
  // Has to follow the reset of m_DrawOptions above, which would wipe the colour again.
  m_DrawOptions.SetBackgroundColor(Y_ColorValue{255, 255, 255});
}

void Y_PictureSettings::Fields(Y_Fields& f) {
  // The colour goes through a local copy: fetched before its three parts are mapped and set again
  // after them. Without the SetBackgroundColor below, a loaded colour would be lost with the copy.
  Y_ColorValue farbe = m_DrawOptions.GetBackgroundColor();
  f.Version(L"Y_PictureSettings", 1);
  f(L"exportkind", m_ExportKind);
  f(L"exportformat", m_ExportFormat);
  f(L"verzeichnis", m_DestDir);
  f(L"breite", m_Size.width);
  f(L"hoehe", m_Size.height);
  f(L"farben", m_Colours);
  f.Property(L"stretchmode", m_DrawOptions, &Y_DrawOptions::GetStretchMode, &Y_DrawOptions::SetStretchMode);
  f(L"hintergrundrot", farbe.red);
  f(L"hintergrundgruen", farbe.green);
  f(L"hintergrundblau", farbe.blue);
  m_DrawOptions.SetBackgroundColor(farbe);
  f.Property(L"bemassungsbezug", m_DrawOptions, &Y_DrawOptions::GetDimensioningReference,
             &Y_DrawOptions::SetDimensioningReference);
  f.Property(L"bemassungsebene", m_DrawOptions, &Y_DrawOptions::GetDimensioningLevel,
             &Y_DrawOptions::SetDimensioningLevel);
}
