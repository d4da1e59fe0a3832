#pragma once

#include "ui/QZScreen.h"

/// Prepares the view toolkit for the client, once at the start.
namespace aulivo::toolkit {

/// Adds the six layers in which every view lives, and dresses the controls. Answers their container, which its owner
/// places. Comes after the stage was handed to the application object, and before any other view.
std::shared_ptr<QZScreen> createLayers(QZContainer& root);

/// Chooses fonts and the look of notices, once texts and skins are there.
void speak(const QString& locale);

}  // namespace aulivo::toolkit
