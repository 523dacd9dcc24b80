/*
 * Turns two tables of unit codes into lists of choices and the code-table rows of the parameter
 * table, at compile time. unitCodes holds the codes with one meaning, classUnitCodes those whose
 * meaning depends on the class of the variable. ToEntry converts a unit into an EnumEntry;
 * allUnits lists the first table, unitsOf picks one class from both, and deviceVariableUnits makes
 * the selection for the device's own values. The rows in units then wrap allUnits and one unitsOf
 * list for each class but None, so a unit added to a table reaches these lists by itself.
 */
#pragma once

#include "DtmSpecific/Parameters/ParameterRow.h"

#include <algorithm>

// The engineering units of the HART standard. The number of a class is the classification code of its variables.
namespace ParameterTable
{
// Class numbers and unit codes are separate number spaces that overlap: 64 is Temperature here and
// ShTon as a unit code. The using declaration below puts the names straight into the namespace, so
// the tables can write Pressure without a prefix, but other names in ParameterTable must not clash
// with them. A new class also needs its own row in units, as nothing derives the rows from this
// enum.
enum class UnitClass : std::uint8_t
{
    // Marks the four codes 250 to 253, which measure nothing. No row in units asks for
    // unitsOf<None>, so these codes appear through allUnits and deviceVariableUnits but in no
    // class table.
    None = 0,
    Temperature = 64,
    Pressure = 65,
    VolumetricFlow = 66,
    Velocity = 67,
    Volume = 68,
    Length = 69,
    Time = 70,
    Mass = 71,
    MassFlow = 72,
    MassPerVolume = 73,
    Viscosity = 74,
    AngularVelocity = 75,
    // The numbers have gaps, here 76 and further down 91 to 95, so a loop from 64 to 96 would meet
    // values without a name.
    Energy = 77,
    Force = 78,
    Power = 79,
    Frequency = 80,
    Analytical = 81,
    Capacitance = 82,
    Emf = 83,
    Current = 84,
    Resistance = 85,
    Angle = 86,
    Conductance = 87,
    VolumePerVolume = 88,
    VolumePerMass = 89,
    Concentration = 90,
    // Its three units, 170 to 172, stand in classUnitCodes alone, so the list for this class
    // depends on unitsOf reading both tables.
    Acceleration = 96,
};
using enum UnitClass;

// One line of the tables below. The fields are filled by position there, and the two texts have
// the same type, so swapping them would still compile.
struct UnitCode
{
    // Unique within unitCodes, but in classUnitCodes it identifies a unit only together with
    // unitClass: 170 occurs there seven times, for example as beer_bbl_s for a flow and as
    // mega_ohm for a resistance.
    std::uint8_t code;
    // A view of a string literal, which lives as long as the program, so the lists can copy the
    // view without owning any text.
    std::string_view description;
    // Left empty with {} for Ftin16 and for codes 250 to 253, so a reader of the lists has to cope
    // with an entry that has no help.
    std::string_view help;
    // The key by which unitsOf filters. A line has exactly one class; two lines that share a code
    // belong in classUnitCodes, because unitCodes is also listed without regard to the class.
    UnitClass unitClass;
};

// clang-format off
constexpr UnitCode unitCodes[] = {
    {32, "degC", "degrees_celsius_help", Temperature},
    {33, "degF", "degrees_fahrenheit_help", Temperature},
    {34, "degR", "degrees_rankine_help", Temperature},
    {35, "Kelvin", "degrees_kelvin_help", Temperature},
    {1, "InH2O", "inches_of_water_68_degrees_F_help", Pressure},
    {2, "InHg", "inches_of_mercury_0_degrees_C_help", Pressure},
    {3, "FtH2O", "feet_of_water_68_degrees_F_help", Pressure},
    {4, "mmH2O", "millimeters_of_water_68_degrees_F_help", Pressure},
    {5, "mmHg", "millimeters_of_mercury_0_degrees_C_help", Pressure},
    {6, "psi", "pounds_per_square_inch_help", Pressure},
    {7, "bar", "bars_help", Pressure},
    {8, "mbar", "millibars_help", Pressure},
    {9, "g_SqCm", "grams_per_square_centimeter_help", Pressure},
    {10, "kg_SqCm", "kilograms_per_square_centimeter_help", Pressure},
    {11, "PA", "pascals_help", Pressure},
    {12, "kPA", "kilopascals_help", Pressure},
    {13, "torr", "torr_help", Pressure},
    {14, "ATM", "atmospheres_help", Pressure},
    {145, "in_H2O_60_degrees_F", "inches_of_water_60_degrees_F_help", Pressure},
    {237, "mega_pascals", "megapascals_help", Pressure},
    {238, "in_H2O_4_degrees_C", "inches_of_water_4_degrees_C_help", Pressure},
    {239, "mm_H2O_4_degrees_C", "millimeters_of_water_4_degrees_C_help", Pressure},
    {15, "CuFt_min", "cubic_feet_per_minute_help", VolumetricFlow},
    {16, "gal_min", "gallons_per_minute_help", VolumetricFlow},
    {17, "l_min", "liters_per_minute_help", VolumetricFlow},
    {18, "ImpGal_min", "imperial_gallons_per_minute_help", VolumetricFlow},
    {19, "CuMtr_hr", "cubic_meter_per_hour_help", VolumetricFlow},
    {22, "gal_s", "gallons_per_second_help", VolumetricFlow},
    {23, "MillionGal_day", "million_gallons_per_day_help", VolumetricFlow},
    {24, "l_s", "liters_per_second_help", VolumetricFlow},
    {25, "MilL_day", "million_liters_per_day_help", VolumetricFlow},
    {26, "CuFt_s", "cubic_feet_per_second_help", VolumetricFlow},
    {27, "CuFt_day", "cubic_feet_per_day_help", VolumetricFlow},
    {28, "CuMtr_s", "cubic_meters_per_second_help", VolumetricFlow},
    {29, "CuMtr_day", "cubic_meters_per_day_help", VolumetricFlow},
    {30, "ImpGal_hr", "imperial_gallons_per_hour_help", VolumetricFlow},
    {31, "ImpGal_day", "imperial_gallons_per_day_help", VolumetricFlow},
    {121, "normal_cubic_meter_per_hour", "normal_cubic_meter_per_hour_help", VolumetricFlow},
    {122, "normal_liter_per_hour", "normal_liter_per_hour_help", VolumetricFlow},
    {123, "standard_cubic_feet_per_minute", "standard_cubic_feet_per_minute_help", VolumetricFlow},
    {130, "CuFt_hr", "cubic_feet_per_hour_help", VolumetricFlow},
    {131, "CuMtr_min", "cubic_meters_per_minute_help", VolumetricFlow},
    {132, "bbl_s", "barrels_per_second_help", VolumetricFlow},
    {133, "bbl_min", "barrels_per_minute_help", VolumetricFlow},
    {134, "bbl_hr", "barrels_per_hour_help", VolumetricFlow},
    {135, "bbl_day", "barrels_per_day_help", VolumetricFlow},
    {136, "gal_hr", "gallons_per_hour_help", VolumetricFlow},
    {137, "ImpGal_s", "imperial_gallons_per_second_help", VolumetricFlow},
    {138, "l_hr", "liters_per_hour_help", VolumetricFlow},
    {235, "gallons_per_day", "gallons_per_day_help", VolumetricFlow},
    {20, "ft_s", "feet_per_second_help", Velocity},
    {21, "mtr_s", "meters_per_second_help", Velocity},
    {114, "in_s", "inches_per_second_help", Velocity},
    {115, "in_min", "inches_per_minute_help", Velocity},
    {116, "ft_min", "feet_per_minute_help", Velocity},
    {120, "mtr_hr", "meters_per_hour_help", Velocity},
    {40, "gal", "gallons_help", Volume},
    {41, "liter", "liters_help", Volume},
    {42, "ImpGal", "imperial_gallons_help", Volume},
    {43, "CuMtr", "cubic_meters_help", Volume},
    {46, "bbl", "barrels_help", Volume},
    {110, "bush", "bushels_help", Volume},
    {111, "CuYd", "cubic_yards_help", Volume},
    {112, "CuFt", "cubic_feet_help", Volume},
    {113, "CuIn", "cubic_inches_help", Volume},
    {124, "bbl_liq", "bbl_liq_help", Volume},
    {166, "normal_cubic_meter", "normal_cubic_meter_help", Volume},
    {167, "normal_liter", "normal_liter_help", Volume},
    {168, "standard_cubic_feet", "standard_cubic_feet_help", Volume},
    {236, "hecto_liter", "hectoliters_help", Volume},
    {44, "ft", "feet_help", Length},
    {45, "meter", "meters_help", Length},
    {47, "in", "inches_help", Length},
    {48, "cm", "centimeters_help", Length},
    {49, "mm", "millimeters_help", Length},
    {50, "min", "minutes_help", Time},
    {51, "sec", "seconds_help", Time},
    {52, "hr", "hours_help", Time},
    {53, "day", "days_help", Time},
    {60, "gram", "grams_help", Mass},
    {61, "kg", "kilograms_help", Mass},
    {62, "MetTon", "metric_tons_help", Mass},
    {63, "lb", "pounds_help", Mass},
    {64, "ShTon", "short_tons_help", Mass},
    {65, "LTon", "long_tons_help", Mass},
    {125, "ounce", "ounce_help", Mass},
    {70, "g_s", "grams_per_second_help", MassFlow},
    {71, "g_min", "grams_per_minute_help", MassFlow},
    {72, "g_hr", "grams_per_hour_help", MassFlow},
    {73, "kg_s", "kilograms_per_second_help", MassFlow},
    {74, "kg_min", "kilograms_per_minute_help", MassFlow},
    {75, "kg_hr", "kilograms_per_hour_help", MassFlow},
    {76, "kg_day", "kilograms_per_day_help", MassFlow},
    {77, "MetTon_min", "metric_tons_per_minute_help", MassFlow},
    {78, "MetTon_hr", "metric_tons_per_hour_help", MassFlow},
    {79, "MetTon_day", "metric_tons_per_day_help", MassFlow},
    {80, "lb_s", "pounds_per_second_help", MassFlow},
    {81, "lb_min", "pounds_per_minute_help", MassFlow},
    {82, "lb_hr", "pounds_per_hour_help", MassFlow},
    {83, "lb_day", "pounds_per_day_help", MassFlow},
    {84, "ShTon_min", "short_tons_per_minute_help", MassFlow},
    {85, "ShTon_hr", "short_tons_per_hour_help", MassFlow},
    {86, "ShTon_day", "short_tons_per_day_help", MassFlow},
    {87, "LTon_hr", "long_tons_per_hour_help", MassFlow},
    {88, "LTon_day", "long_tons_per_day_help", MassFlow},
    {90, "SGU", "specific_gravity_units_help", MassPerVolume},
    {91, "g_CuCm", "grams_per_cubic_centimeter_help", MassPerVolume},
    {92, "kg_CuMtr", "kilograms_per_cubic_meter_help", MassPerVolume},
    {93, "lb_gal", "pounds_per_gallon_help", MassPerVolume},
    {94, "lb_CuFt", "pounds_per_cubic_foot_help", MassPerVolume},
    {95, "g_ml", "grams_per_milliliter_help", MassPerVolume},
    {96, "kg_l", "kilograms_per_liter_help", MassPerVolume},
    {97, "g_l", "grams_per_liter_help", MassPerVolume},
    {98, "lb_CuIn", "pounds_per_cubic_inch_help", MassPerVolume},
    {99, "ShTon_CuYd", "short_tons_per_cubic_yard_help", MassPerVolume},
    {100, "degTwad", "degrees_twaddell_help", MassPerVolume},
    {102, "degBaum_hv", "degrees_baume_heavy_help", MassPerVolume},
    {103, "degBaum_lt", "degrees_baume_light_help", MassPerVolume},
    {104, "degAPI", "degrees_API_help", MassPerVolume},
    {146, "ug_l", "ug_l_help", MassPerVolume},
    {147, "ug_m3", "ug_m3_help", MassPerVolume},
    {54, "centi_stokes", "centistokes_help", Viscosity},
    {55, "cpoise", "centipoise_help", Viscosity},
    {36, "mV", "millivolts_help", Emf},
    {58, "v", "volts_help", Emf},
    {39, "mA", "milliamperes_help", Current},
    {37, "Ohm", "ohms_help", Resistance},
    {163, "kOhm", "kohms_help", Resistance},
    {69, "newton_meter", "newton_meter_help", Energy},
    {89, "deka_therm", "deka_therm_help", Energy},
    {126, "foot_pound_force", "foot_pound_force_help", Energy},
    {128, "kilo_watt_hour", "kilo_watt_hour_help", Energy},
    {162, "mega_calorie", "mega_calorie_help", Energy},
    {164, "mega_joule", "mega_joule_help", Energy},
    {165, "british_thermal_unit", "british_thermal_unit_help", Energy},
    {127, "kilo_watt", "kilo_watt_help", Power},
    {129, "horsepower", "horsepower_help", Power},
    {140, "mega_calorie_per_hour", "mega_calorie_per_hour_help", Power},
    {141, "mega_joule_per_hour", "mega_joule_per_hour_help", Power},
    {142, "british_thermal_unit_per_hour", "british_thermal_unit_per_hour_help", Power},
    {117, "deg_s", "degrees_per_second_help", AngularVelocity},
    {118, "rev_s", "revolutions_per_second_help", AngularVelocity},
    {119, "rpm", "revolutions_per_minute_help", AngularVelocity},
    {38, "Hz", "hertz_help", Frequency},
    {56, "uMho", "microsiemens_help", Conductance},
    {57, "Percent", "percent_help", Analytical},
    {59, "pH", "pH_help", Analytical},
    {66, "mSiemen_cm", "milli_siemens_per_centimeter_help", Conductance},
    {67, "uSiemen_cm", "micro_siemens_per_centimeter_help", Conductance},
    {68, "newton", "newton_help", Force},
    {101, "degBrix", "degrees_brix_help", Concentration},
    {105, "Percent_sol_wt", "percent_solids_per_weight_help", Concentration},
    {106, "Percent_sol_vol", "percent_solids_per_volume_help", Concentration},
    {107, "degBall", "degrees_balling_help", VolumePerMass},
    {108, "proof_vol", "proof_per_volume_help", Concentration},
    {109, "proof_mass", "proof_per_mass_help", Concentration},
    {139, "parts_per_million", "parts_per_million_help", Concentration},
    {143, "degrees", "degrees_help", Angle},
    {144, "radian", "radian_help", Angle},
    {148, "percent_consistency", "percent_consistency_help", MassPerVolume},
    {149, "volume_percent", "volume_percent_help", VolumePerVolume},
    {150, "percent_StmQual", "percent_steam_quality_help", Analytical},
    {151, "Ftin16", {}, Length},
    {152, "CuFt_lb", "cubic_feet_per_pound_help", VolumePerMass},
    {153, "pico_farads", "picofarads_help", Capacitance},
    {154, "ml_l", "ml_l_help", VolumePerVolume},
    {155, "ul_l", "ul_l_help", VolumePerVolume},
    {160, "Percent_plato", "percent_plato_help", Analytical},
    {161, "percent_lel", "percent_lel_help", Analytical},
    {169, "ppb", "ppb_help", Concentration},
    {250, "not_used", {}, None},
    {251, "none", {}, None},
    {252, "unknown", {}, None},
    {253, "special", {}, None},
};

// These codes mean another unit in each class.
constexpr UnitCode classUnitCodes[] = {
    {170, "cm_H20_4_degrees_C", "centimeters_of_water_4_degrees_C_help", Pressure},
    {171, "m_H20_4_degrees_C", "meters_of_water_4_degrees_C_help", Pressure},
    {172, "cm_Hg_0_degrees_C", "centimeters_of_mercury_0_degrees_C_help", Pressure},
    {173, "lb_SqFt", "pounds_square_foot_help", Pressure},
    {174, "hPa", "hPa_help", Pressure},
    {175, "lb_SqIn_abs", "pounds_square_inch_absolute_help", Pressure},
    {176, "kg_Sqm", "kilograms_per_square_meter_help", Pressure},
    {177, "ft_H20_4_degrees_C", "feet_of_water_4_degrees_C_help", Pressure},
    {178, "ft_H2O_60_degrees_F", "feet_of_water_60_degrees_F_help", Pressure},
    {179, "m_Hg_0_degrees_C", "meters_of_mercury_0_degrees_C_help", Pressure},
    {170, "beer_bbl_s", "beer_barrels_per_second_help", VolumetricFlow},
    {171, "beer_bbl_min", "beer_barrels_per_minute_help", VolumetricFlow},
    {172, "beer_bbl_hour", "beer_barrels_per_hour_help", VolumetricFlow},
    {173, "beer_bbl_day", "beer_barrels_per_day_help", VolumetricFlow},
    {174, "normal_liter_per_day", "normal_liter_per_day_help", VolumetricFlow},
    {175, "normal_liter_per_min", "normal_liter_per_minute_help", VolumetricFlow},
    {176, "normal_liter_per_s", "normal_liter_per_second_help", VolumetricFlow},
    {177, "standard_liter_per_day", "standard_liter_per_day_help", VolumetricFlow},
    {178, "standard_liter_per_hour", "standard_liter_per_hour_help", VolumetricFlow},
    {179, "standard_liter_per_min", "standard_liter_per_minute_help", VolumetricFlow},
    {180, "standard_liter_per_s", "standard_liter_per_second_help", VolumetricFlow},
    {181, "normal_cubic_meter_per_day", "normal_cubic_meter_per_day_help", VolumetricFlow},
    {182, "normal_cubic_meter_per_min", "normal_cubic_meter_per_minute_help", VolumetricFlow},
    {183, "normal_cubic_meter_per_s", "normal_cubic_meter_per_second_help", VolumetricFlow},
    {184, "standard_cubic_feet_per_day", "standard_cubic_feet_per_day_help", VolumetricFlow},
    {185, "standard_cubic_feet_per_hour", "standard_cubic_feet_per_hour_help", VolumetricFlow},
    {186, "standard_cubic_feet_per_s", "standard_cubic_feet_per_second_help", VolumetricFlow},
    {187, "standard_cubic_meter_per_day", "standard_cubic_meter_per_day_help", VolumetricFlow},
    {188, "standard_cubic_meter_per_hour", "standard_cubic_meter_per_hour_help", VolumetricFlow},
    {189, "standard_cubic_meter_per_min", "standard_cubic_meter_per_minute_help", VolumetricFlow},
    {190, "standard_cubic_meter_per_s", "standard_cubic_meter_per_second_help", VolumetricFlow},
    {170, "beer_bbl", "beer_bbl_help", Volume},
    {171, "standard_liter", "standard_liter_help", Volume},
    {172, "standard_cubic_meter", "standard_cubic_meter_help", Volume},
    {170, "mg_l", "mg_l_help", MassPerVolume},
    {170, "mega_ohm", "mega_ohm_help", Resistance},
    {171, "OhmCm", "ohm_centimeter_help", Resistance},
    {172, "kOhmCm", "kilo_ohm_centimeter_help", Resistance},
    {173, "mega_ohmCm", "mega_ohm_centimeter_help", Resistance},
    {170, "ppth", "ppth_help", Concentration},
    {170, "g", "g_help", Acceleration},
    {171, "ft_Sqs", "feet_per_square_second_help", Acceleration},
    {172, "m_Sqs", "meters_per_square_second_help", Acceleration},
};
// clang-format on

constexpr EnumEntry ToEntry(const UnitCode& unit)
{
    // The class is left behind here, so a list must be filtered by class before its units are
    // converted. The code becomes the value by which the class lists are sorted.
    return {unit.code, unit.description, unit.help};
}

// Keeps the order of unitCodes, which is not ascending: it starts with 32 to 35 and goes on with
// 1. A binary search by value would fail on it. The units of classUnitCodes are absent, as a code
// such as 170 has no single meaning without a class.
inline constexpr auto allUnits = [] {
    // The size follows the table, 174 lines at present, so a new line needs no change here.
    std::array<EnumEntry, std::size(unitCodes)> list;
    // Writes through a bare iterator that does not check for the end; it fits because the array
    // has exactly as many elements as the table.
    std::ranges::transform(unitCodes, list.begin(), ToEntry);
    return list;
}();

// One list for each class given as the template argument, instantiated when a row uses it. Being
// inline, it is one object in the whole program, however many source files include the header.
template <UnitClass unitClass>
inline constexpr auto unitsOf = [] {
    // An array needs its length as a constant, so the matches are counted first and collected in a
    // second pass. For Resistance, unitCodes gives 2 (37 and 163) and classUnitCodes gives 4 (170
    // to 173), so the list has 6 entries.
    constexpr auto count = std::ranges::count(unitCodes, unitClass, &UnitCode::unitClass) +
                           std::ranges::count(classUnitCodes, unitClass, &UnitCode::unitClass);
    // The count above and the condition in the loop below must test the same thing. If the loop
    // accepted more units than were counted, it would write past the end, which stops the
    // compilation because the lambda runs in a constant expression.
    std::array<EnumEntry, count> list;
    // Advances only on a match and runs on through both tables, so the matches of the second
    // follow those of the first without a gap.
    auto next = list.begin();
    // The two arrays differ in length and therefore in type; spans give them a common one, so a
    // single loop can visit both without copying. The first element names the span type in full,
    // and the braces around classUnitCodes are converted to it.
    for (const std::span<const UnitCode> codes : {std::span<const UnitCode>(unitCodes), {classUnitCodes}})
    {
        // Goes through the whole table, as the units of a class need not stand together:
        // Conductance has 56 before and 66 and 67 after two lines of Analytical.
        for (const UnitCode& unit : codes)
            if (unit.unitClass == unitClass)
                *next++ = ToEntry(unit);
    }
    // Needed because the collected codes are not ascending: Pressure arrives as 1 to 14, 145, 237
    // to 239 and then 170 to 179. No code occurs twice within a class, so the result is
    // unambiguous although this sort is not stable.
    std::ranges::sort(list, {}, &EnumEntry::value);
    return list;
}();

// What the device offers for its own values: all units but five, by code and without help; last, a unit of its own.
inline constexpr auto deviceVariableUnits = [] {
    // The 5 counts the codes 125 to 129, each of which occurs once in unitCodes, and the 1 is for
    // the closing entry: 174 - 5 + 1 = 170. Whoever removes one of those five lines or changes the
    // excluded range below must change this number too, or the array no longer fits.
    std::array<EnumEntry, std::size(unitCodes) - 5 + 1> list;
    // After the loop this marks both the end of the part to sort and the place of the last entry.
    auto next = list.begin();
    // Reads unitCodes alone. The codes 170 to 190 of classUnitCodes take no part, so each code in
    // this list stands for one unit.
    for (const UnitCode& unit : unitCodes)
        if (unit.code < 125 || unit.code > 129)
            *next++ = {unit.code, unit.description};
    // Sorts before the last entry is written, and only up to next, so that the device's own unit
    // stays at the end. Its code 240 would otherwise land between 239 and 250.
    std::ranges::sort(list.begin(), next, {}, &EnumEntry::value);
    *next = {240, ownText};
    // The codes now run from 1 to 124, 130 to 155, 160 to 169, 235 to 239 and 250 to 253, followed
    // by 240.
    return list;
}();
// The first 169 entries, without the closing 240, which would break the ascending order after 253.
// This is the list to use where the order matters, as for a binary search; the device's own unit
// is not in it and has to be handled apart.
inline constexpr EnumEntries ascendingUnits = EnumEntries(deviceVariableUnits).first(deviceVariableUnits.size() - 1);

// "Not used" until somebody has chosen one, so that the first choice finds no number to convert.
constexpr Row Unit8(Id id, std::string_view name, EnumEntries entries)
{
    // 250 is the code of not_used. allUnits and deviceVariableUnits contain it, while the unitsOf
    // list of a measuring class does not, since 250 belongs to None.
    return Enum8(id, name, entries).Default(250);
}

// clang-format off
constexpr Row units[] = {
    Enum8(units_code, "units_code", allUnits).CodeTable(),
    Enum8(units_code_temperature, "units_code_temperature", unitsOf<Temperature>).CodeTable(),
    Enum8(units_code_pressure, "units_code_pressure", unitsOf<Pressure>).CodeTable(),
    Enum8(units_code_volumetric_flow, "units_code_volumetric_flow", unitsOf<VolumetricFlow>).CodeTable(),
    Enum8(units_code_velocity, "units_code_velocity", unitsOf<Velocity>).CodeTable(),
    Enum8(units_code_volume, "units_code_volume", unitsOf<Volume>).CodeTable(),
    Enum8(units_code_length, "units_code_length", unitsOf<Length>).CodeTable(),
    Enum8(units_code_time, "units_code_time", unitsOf<Time>).CodeTable(),
    Enum8(units_code_mass, "units_code_mass", unitsOf<Mass>).CodeTable(),
    Enum8(units_code_mass_flow, "units_code_mass_flow", unitsOf<MassFlow>).CodeTable(),
    Enum8(units_code_mass_per_volume, "units_code_mass_per_volume", unitsOf<MassPerVolume>).CodeTable(),
    Enum8(units_code_viscosity, "units_code_viscosity", unitsOf<Viscosity>).CodeTable(),
    Enum8(units_code_angular_velocity, "units_code_angular_velocity", unitsOf<AngularVelocity>).CodeTable(),
    Enum8(units_code_energy, "units_code_energy", unitsOf<Energy>).CodeTable(),
    Enum8(units_code_force, "units_code_force", unitsOf<Force>).CodeTable(),
    Enum8(units_code_power, "units_code_power", unitsOf<Power>).CodeTable(),
    Enum8(units_code_frequency, "units_code_frequency", unitsOf<Frequency>).CodeTable(),
    Enum8(units_code_analytical, "units_code_analytical", unitsOf<Analytical>).CodeTable(),
    Enum8(units_code_capacitance, "units_code_capacitance", unitsOf<Capacitance>).CodeTable(),
    Enum8(units_code_emf, "units_code_emf", unitsOf<Emf>).CodeTable(),
    Enum8(units_code_current, "units_code_current", unitsOf<Current>).CodeTable(),
    Enum8(units_code_resistance, "units_code_resistance", unitsOf<Resistance>).CodeTable(),
    Enum8(units_code_angle, "units_code_angle", unitsOf<Angle>).CodeTable(),
    Enum8(units_code_conductance, "units_code_conductance", unitsOf<Conductance>).CodeTable(),
    Enum8(units_code_volume_per_volume, "units_code_volume_per_volume", unitsOf<VolumePerVolume>).CodeTable(),
    Enum8(units_code_volume_per_mass, "units_code_volume_per_mass", unitsOf<VolumePerMass>).CodeTable(),
    Enum8(units_code_concentration, "units_code_concentration", unitsOf<Concentration>).CodeTable(),
    Enum8(units_code_acceleration, "units_code_acceleration", unitsOf<Acceleration>).CodeTable(),
};
// clang-format on
}
