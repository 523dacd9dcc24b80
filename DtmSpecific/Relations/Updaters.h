#pragma once

class CVirtualMemory;

// What sensor 2 can be: the same as sensor 1, or none. In which units both can measure.
void Updater_dv0ProbeType(CVirtualMemory& store);
// What is not possible any more gives way: to no sensor 2, and to the first of the units.
void Corrector_dv0ProbeType(CVirtualMemory& store);
// What the selected model of the transmitter offers.
void Updater_DTMDeviceType(CVirtualMemory& store);
void Corrector_DTMDeviceType(CVirtualMemory& store);
// Gives the range the unit of the device variable that is primary.
void Updater_primary_variable_code(CVirtualMemory& store);

// Whether the range, or a burst message's trigger level, is a difference of two values at the moment.
bool IsRangeDifference(const CVirtualMemory& store);
bool IsTriggerDifference0(const CVirtualMemory& store);
bool IsTriggerDifference1(const CVirtualMemory& store);
bool IsTriggerDifference2(const CVirtualMemory& store);
