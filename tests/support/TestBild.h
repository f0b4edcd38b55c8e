/*
 * Hands tests a picture read from a path relative to the working directory, and throws rather than
 * return a holder without one.
 */
#pragma once
#include <stdexcept>

#include "platform/appfw/YPictureHolder.h"
#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YPicture.h"

// A small red picture, embedded
inline Y_PictureHolder TestBild() {
  const auto rot = Y_Picture::CreateFromFile(Y_FileName(L"tests/fuzz/seeds/Picture/red.png"), NoError());
  Y_PictureHolder bild;
  // Only a Y_Pixmap will do; the cast throws for other classes of picture.
  if (!rot || !bild.SetPicture(L"skizze", dynamic_cast<const Y_Pixmap&>(*rot), NoError()))
    throw std::runtime_error("no picture");
  return bild;
}
