#pragma once

// The list of all exhibits. A button leads to each, "Back" leads back.
void OpenGallery();
