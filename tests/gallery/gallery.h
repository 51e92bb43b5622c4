#pragma once

// Opens the list of all exhibits. It has a button for each, and "Back" leads back to it.
void OpenGallery();
