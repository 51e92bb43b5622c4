#pragma once

// Joins the resource lists, the downloads and the bundle loader to the libraries below. Before the base SDK starts.
void UseResources();
