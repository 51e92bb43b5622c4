#pragma once

// Opens the list of all widgets in the gallery. Each has a button. The button "Back" leads back to the list.
void OpenGallery();
