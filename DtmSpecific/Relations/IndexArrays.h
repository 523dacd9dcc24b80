/*
 * Compile-time tables resolve an index, as it occurs in a protocol message, to the parameter or
 * collection it stands for. Each element carries its index explicitly, and indexArrays at the end
 * ties every list to its id and name. Some lists are written out, others are computed: one from
 * the table of model codes, the rest from runs of consecutive ids.
 */
#pragma once

#include "DtmSpecific/Parameters/Manufacturers.h"

// The arrays through which the protocol names one of several like things by a number.
namespace ParameterTable
{
// The same five collections open the extended list below, under other description keys. A sixth
// device variable would need a row in both.
constexpr GroupMember deviceVariableElements[] = {
    {0, Collection::dv0Collection, "deviceVariables_0_Descr"},
    {1, Collection::dv1Collection, "deviceVariables_1_Descr"},
    {2, Collection::dv2Collection, "deviceVariables_2_Descr"},
    {3, Collection::dv3Collection, "deviceVariables_3_Descr"},
    {4, Collection::dv4Collection, "deviceVariables_4_Descr"},
};

// The index is a key and not a position: after 4 the numbers go on with 244, which stands at
// position 5. An element has to be found by comparing its index.
constexpr GroupMember extendedDeviceVariableElements[] = {
    {0, Collection::dv0Collection, "extDeviceVariables_0_Descr"},
    {1, Collection::dv1Collection, "extDeviceVariables_1_Descr"},
    {2, Collection::dv2Collection, "extDeviceVariables_2_Descr"},
    {3, Collection::dv3Collection, "extDeviceVariables_3_Descr"},
    {4, Collection::dv4Collection, "extDeviceVariables_4_Descr"},
    {244, Collection::dvPercentRange, "extDeviceVariables_244_Descr"},
    {245, Collection::dvLoopCurrent, "extDeviceVariables_245_Descr"},
    {246, Collection::primary_variable, "extDeviceVariables_246_Descr"},
    {247, Collection::secondary_variable, "extDeviceVariables_247_Descr"},
    {248, Collection::tertiary_variable, "extDeviceVariables_248_Descr"},
    {249, Collection::quaternary_variable, "extDeviceVariables_249_Descr"},
    {250, Collection::dvCollectionNotUsed, "extDeviceVariables_250_Descr"},
};

// The same four collections have the indexes 246 to 249 in the extended list.
constexpr GroupMember dynamicVariableElements[] = {
    {0, Collection::primary_variable, "pv"},
    {1, Collection::secondary_variable, "sv"},
    {2, Collection::tertiary_variable, "tv"},
    {3, Collection::quaternary_variable, "qv"},
};

// By manufacturer id.
inline constexpr auto modelCodeElements = [] {
    // As long as modelCodes, so that the transformation below writes every element. A new row in
    // modelCodes lengthens this list by itself.
    std::array<GroupMember, std::size(modelCodes)> elements;
    std::ranges::transform(modelCodes, elements.begin(), [](const ModelCodes& codes) {
        // The third member, the name, is left at its default.
        return GroupMember{codes.manufacturer, codes.row.id};
    });
    return elements;
}();

// By the classification of a device variable.
constexpr GroupMember unitCodeElements[] = {
    {0, units_code},
    {64, units_code_temperature},
    {65, units_code_pressure},
    {66, units_code_volumetric_flow},
    {67, units_code_velocity},
    {68, units_code_volume},
    {69, units_code_length},
    {70, units_code_time},
    {71, units_code_mass},
    {72, units_code_mass_flow},
    {73, units_code_mass_per_volume},
    {74, units_code_viscosity},
    {75, units_code_angular_velocity},
    {77, units_code_energy},
    {78, units_code_force},
    {79, units_code_power},
    {80, units_code_frequency},
    {81, units_code_analytical},
    {82, units_code_capacitance},
    {83, units_code_emf},
    {84, units_code_current},
    {85, units_code_resistance},
    {86, units_code_angle},
    {88, units_code_volume_per_volume},
    {89, units_code_volume_per_mass},
    {90, units_code_concentration},
    {96, units_code_acceleration},
};

// As many parameters, from the first one on, as the array has elements.
template <std::uint32_t firstId, std::size_t count>
inline constexpr auto consecutive = [] {
    std::array<GroupMember, count> elements;
    // Counts on the ids being numbered without a gap. consecutive<burst_variable_code_10, 8> gives
    // {0, burst_variable_code_10} up to {7, burst_variable_code_10 + 7}; an id inserted into the
    // run would shift the later elements to wrong parameters.
    for (std::uint32_t i = 0; i < count; ++i)
        elements[i] = {static_cast<std::int32_t>(i), firstId + i};
    return elements;
}();

// The counts given to consecutive have to match the runs of ids: 12 trend values, 3 burst
// messages, 8 variable codes for each of five messages.
constexpr GroupDescription indexArrays[] = {
    {IndexArray::deviceVariables, "deviceVariables", deviceVariableElements},
    {IndexArray::extDeviceVariables, "extDeviceVariables", extendedDeviceVariableElements},
    {IndexArray::device_types, "device_types", modelCodeElements},
    {IndexArray::units_code_expanded, "units_code_expanded", unitCodeElements},
    {IndexArray::burst_variable_codes_0, "burst_variable_codes_0", consecutive<burst_variable_code_00, 8>},
    {IndexArray::burst_variable_codes_1, "burst_variable_codes_1", consecutive<burst_variable_code_10, 8>},
    {IndexArray::burst_variable_codes_2, "burst_variable_codes_2", consecutive<burst_variable_code_20, 8>},
    {IndexArray::burst_variable_codes_3, "burst_variable_codes_3", consecutive<burst_variable_code_30, 8>},
    {IndexArray::burst_variable_codes_4, "burst_variable_codes_4", consecutive<burst_variable_code_40, 8>},
    {IndexArray::trend_values, "trend_values", consecutive<Collection::trend_data_0, 12>},
    {IndexArray::trend_array, "trend_array", consecutive<Collection::trend, 1>},
    {IndexArray::burst_messages, "burst_messages", consecutive<Collection::burst_message_collection_0, 3>},
    {IndexArray::events, "events", consecutive<Collection::event, 1>},
    {IndexArray::dynamic_variables, "dynamic_variables", dynamicVariableElements},
};
}
