#pragma once

// Shows a simple page wherever the phone would open one of its own pages, such as terms of use or help.
void UsePhonePages();
