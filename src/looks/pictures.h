#pragma once
// The pictures of all machines, by name: "theme10058/stage_free". content/README.md lists them.

void UseLooks();
