#pragma once

// Opens the list of all widgets in the gallery. A press on a widget's name shows the widget, and the button "Back"
// returns to the list.
void OpenGallery();
