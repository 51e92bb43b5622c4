#pragma once

// Shows simple stand-ins for pages that a phone would open, such as terms and help.
void UsePhonePages();
