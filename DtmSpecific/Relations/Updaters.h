#pragma once

class CVirtualMemory;

// Sensor 2 has the probe type of sensor 1 or none.
void Updater_dv0ProbeType(CVirtualMemory& store);
// What the selected model of the transmitter offers.
void Updater_DTMDeviceType(CVirtualMemory& store);
// Gives the range the unit of the device variable that is primary.
void Updater_primary_variable_code(CVirtualMemory& store);
