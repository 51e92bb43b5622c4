#pragma once

// Terms, help and the like are pages that the phone opens; its stand-in shows plain ones.
void UsePhonePages();
