#pragma once
#include "platform/fwd.h"
#include "platform/screen/YPicture.h"

struct Y_RTFPicture {  // a picture in a rich text
  Y_Pixmap pixmap;     // JPEG or PNG
  Y_Size size;         // as shown
  // Or else a metafile or bitmap, as older programs write a logo: kept for whoever shows the text.
  std::string drawing = {}, drawingWords = {};
};
