/*
 * Lists manufacturers by id and builds, during compilation, a list of model codes for the
 * manufacturers that have a parameter of their own. The source is the table deviceTypes:
 * modelCodesOf cuts out the rows of one manufacturer and turns them into entries, ModelCodesOf
 * wraps these in a row, and modelCodes collects the rows by manufacturer id. Not every id in
 * manufacturers has a row in modelCodes; id 1, for example, has none, so a lookup there must allow
 * for no result. Texts are not unique either, as ids 5, 18, 22 and 26 share one, so compare ids.
 */
#pragma once

#include "DtmSpecific/Parameters/DeviceTypes.h"

// The manufacturers that the HART registry names, and the model codes of each.
namespace ParameterTable
{
// clang-format off
constexpr EnumEntry manufacturers[] = {
    {0, "Standard"}, {1, "Acromag"}, {2, "Allen_Bradley"}, {3, "Ametek"}, {4, "Analog_Devices"}, {5, "ABB"},
    {6, "Beckman"}, {7, "Bell_Microsensor"}, {8, "Bourns"}, {9, "Bristol_Babcock"}, {10, "Brooks_Instrument"},
    {11, "Chessell"}, {12, "Combustion_Engineering"}, {13, "Daniel_Industries"}, {14, "Delta"},
    {15, "Dieterich_Standard"}, {16, "Dohrmann"}, {17, "Endress_and_Hauser"}, {18, "ABB"}, {19, "Fisher_Controls"},
    {20, "Foxboro"}, {21, "Fuji"}, {22, "ABB"}, {23, "Honeywell"}, {24, "ITT_Barton"}, {25, "Thermo_Measure_Tech"},
    {26, "ABB"}, {27, "Leeds_and_Northrup"}, {28, "Leslie"}, {29, "M_System_Co"}, {30, "Measurex"},
    {31, "Micro_Motion"}, {32, "Moore_Industries"}, {33, "Moore_Products"}, {34, "Ohkura_Electric"}, {35, "Paine"},
    {36, "Rochester_Instrument_Systems"}, {37, "Ronan"}, {38, "Rosemount"}, {39, "Peek_Measurement"},
    {40, "Actaris_Neptune"}, {41, "Sensall"}, {42, "Siemens"}, {43, "Weed"}, {44, "Toshiba"}, {45, "Transmation"},
    {46, "Rosemount_Analytical"}, {47, "Metso_Automation"}, {48, "Flowserve"}, {49, "Varec"}, {50, "Viatran"},
    {51, "Delta_Weed"}, {52, "Westinghouse"}, {53, "Xomox"}, {54, "Yamatake"}, {55, "Yokogawa"}, {56, "Nuovo_Pignone"},
    {57, "Promac"}, {58, "Exac_Corporation"}, {59, "Mobrey"}, {60, "Arcom_Control_System"}, {61, "Princo"},
    {62, "Smar"}, {63, "Foxboro_Eckardt"}, {64, "Measurement_Technology"}, {65, "Applied_System_Technologies"},
    {66, "Samson"}, {67, "Sparling_Instruments"}, {68, "Fireye"}, {69, "Krohne"}, {70, "Betz"}, {71, "Druck"},
    {72, "SOR"}, {73, "Elcon_Instruments"}, {74, "EMCO"}, {75, "Termiflex_Corporation"}, {76, "VAF_Instruments"},
    {77, "Westlock_Controls"}, {78, "Drexelbrook"}, {79, "saab_tank_control"}, {80, "K_TEK"}, {81, "Sensidyne"},
    {82, "Draeger"}, {83, "Raytek"}, {84, "Siemens_Milltronics_PI"}, {85, "BTG"}, {86, "Magnetrol"},
    {87, "Metso_Automation"}, {88, "Siemens_Milltronics_PI"}, {89, "HELIOS"}, {90, "Anderson_Instrument_Company"},
    {91, "INOR"}, {92, "ROBERTSHAW"}, {93, "PEPPERL_FUCHS"}, {94, "ACCUTECH"}, {95, "Flow_Measurement"},
    {96, "Bourdon_Haenni"}, {97, "Knick"}, {98, "VEGA"}, {99, "MTS_Systems_Corp"}, {100, "Oval"},
    {101, "Masoneilan_Dresser"}, {102, "BESTA"}, {103, "Ohmart"}, {104, "Harold_Beck_and_Sons"},
    {105, "rittmeyer_instrumentation"}, {106, "rossel_messtechnik"}, {107, "WIKA"},
    {108, "Bopp_and_Reuther_Heinrichs"}, {109, "tolvane"}, {110, "jordan_controls"}, {111, "valcom"},
    {112, "us_electric_motors"}, {113, "apparatebau_hundsbach"}, {114, "Dynisco"}, {115, "Spriano"},
    {116, "Direct_Mesaurement"}, {117, "Klay_Instruments"}, {118, "CiDRA"}, {119, "MMG_AM_DTR"},
    {120, "Buerkert_Fluid_Control_Systems"}, {121, "AALIANT_Process_Mgt"}, {122, "PONDUS_INSTRUMENTS"},
    {123, "ZAP_Ostrow_Wielkopolski"}, {124, "GLI"}, {125, "Fisher_Rosemount_Performance_Technologies"},
    {126, "Paper_Machine_Components"}, {127, "LABOM"}, {128, "Danfoss"}, {129, "Turbo"}, {130, "TOKYO_KEISO"},
    {131, "SMC"}, {132, "Status_Instruments"}, {133, "Huakong"}, {134, "Duon_System"}, {135, "Vortek_Instruments"},
    {136, "AG_Crosby"}, {137, "Action_Instruments"}, {138, "Keystone_Controls"}, {139, "Thermo_Electronic"},
    {140, "ISE_Magtech"}, {141, "Rueger"}, {142, "Mettler_Toledo"}, {143, "Det_Tronics"}, {144, "Thermo_Measure_Tech"},
    {145, "DeZURIK"}, {146, "Phase_Dynamics"}, {147, "WELLTECH_SHANGHAI"}, {148, "ENRAF"}, {149, "Fourtech_ASA"},
    {150, "Brandt_Instruments"}, {151, "Nivelco"}, {152, "Camille_Bauer"}, {153, "Metran"}, {154, "Milton_Roy"},
    {155, "PMV"}, {156, "Turck"}, {157, "Panametrics"}, {158, "Stahl"}, {159, "Analytical_Technology_Inc"},
    {160, "FINT"}, {161, "BERTHOLD"}, {162, "InterCorr"}, {163, "China_BRICONTE"}, {164, "Electron_Machine"},
    {165, "Sierra_Instruments"}, {166, "Fluid_Components_Intl"}, {167, "Solid_AT"}, {168, "Meriam_Instrument"},
    {169, "Invensys"}, {170, "S_Products"}, {171, "Tyco_Valves_and_Controls"}, {172, "Micro_Matic_Instrument"},
    {173, "JTec_Associates"}, {174, "TRACERCO"}, {175, "AGAR"}, {176, "Phoenix_Contact"}, {177, "Andean_Instruments"},
    {178, "American_Level_Instrument"}, {179, "Hawk"}, {180, "YTC"}, {181, "Pyromation_Inc"},
    {182, "Satron_Instruments"}, {183, "BIFFI"}, {184, "SAIC"}, {185, "BD_Sensors"}, {186, "Andean_Instruments"},
    {187, "Kemotron"}, {188, "APLISENS"}, {189, "Badger_Meter"}, {190, "HIMA"}, {191, "GP_50"},
    {192, "Kongsberg_Maritime"}, {193, "ASA_SpA"}, {194, "Hengesbach"}, {195, "Lanlian_Instruments"},
    {196, "Spectrum_Controls"}, {197, "Kajaani_Process_Measurements"}, {198, "FAFNIR"}, {199, "SICK_MAIHAK"},
    {200, "JSP_Nova_Paka"}, {201, "MESACON"}, {202, "Spirax_Sarco_Italy"}, {203, "L_and_J_TECHNOLOGIES"},
    {204, "Tecfluid_SA"}, {205, "Sailsors_Instruments"}, {206, "Roost"}, {207, "KOSO"}, {208, "MJK"},
    {209, "GE_Energy"}, {210, "BW_Technologies"}, {211, "HEINRICHS"}, {212, "SIC"}, {213, "HACH_LANGE"},
    {214, "Exalon_Instruments"}, {215, "FAURE_HERMAN"}, {216, "STI"}, {217, "Manometr_Kharkiv"},
    {218, "Dalian_Instruments"}, {219, "Spectrex"}, {220, "SIPAI_Instruments"}, {221, "Advanced_Flow"},
    {222, "REXA_KOSO_America"}, {223, "General_Monitors"}, {224, "Manufacturer_Expansion"},
    {249, "HART_Communication_Foundation"}, {250, "not_used"}, {251, "none"}, {252, "unknown"}, {253, "special"},
    {24576, "ExSaf"}, {24577, "SEOJIN_INSTECH"}, {24578, "TASI_FLOW"}, {24579, "Daehan_Control"}, {24580, "APM"},
    {24581, "ORANGE_INST_UK"}, {24582, "BARTEC"}, {24583, "Detcon"}, {24584, "MSA"}, {24585, "METROVAL"},
    {24586, "Etalon_Rus"}, {24587, "JOGLER"}, {24588, "KSB"}, {24589, "Richter_CT"}, {24590, "NET_SAFETY"},
    {24591, "SECanada"}, {24592, "SUPCON"}, {24593, "DKK_TOA"}, {24594, "Dwyer_Instruments"}, {24595, "FineTek"},
    {24596, "TopWorx"}, {24597, "HOFFER_FLOW_CNTRLS"}, {24598, "DUST_NETWORKS"}, {24599, "Forbes_Marshall"},
    {24600, "All_Measures_Ltd"}, {24601, "MACTek"}, {24602, "CSI"}, {24603, "TC_Fluid_Control"},
    {24604, "Rohrback_Cosasco"}, {24605, "AirSprite"}, {24606, "Microcyber"}, {24607, "TIG"},
    {24608, "ifm_prover_Gmbh"}, {24609, "FLEXIM"}, {24610, "TOKIMEC"}, {24611, "SBEM"}, {24612, "SkoFlo_Industries"},
    {24613, "StoneL_Corporation"}, {24614, "EUREKA_FLOW"}, {24615, "BEKA_associates"}, {24616, "CAPSTAR_AUTOMATION"},
    {24617, "Pulsar"}, {24618, "Elemer"}, {24619, "Soft_Tech_Group"}, {24620, "FUJIAN_WIDEPLUS_PRECISION_INSTR"},
    {24621, "ENOTEC_GmbH"}, {24622, "Val_Controls_AS"}, {24623, "Kurz_Instruments"}, {24624, "E_Senza_Technologies"},
    {24625, "Crowcon"}, {24626, "GEORGIN"}, {24627, "Eldridge_Products"}, {24628, "DDTOP"}, {24629, "KSR_Kuebler"},
    {24630, "Armstrong_Intl"}, {24631, "Hitachi_High_Tech"}, {24632, "AMFLOW"}, {24633, "Fluidwell"},
};
// clang-format on

// The codes of a manufacturer's devices, first in one byte, then expanded. Manufacturers with a 16-bit id have expanded
// codes only; their codes of one byte stand together under 224.
template <std::uint16_t manufacturer>
inline constexpr auto modelCodesOf = [] {
    // Both searches are binary searches, so deviceTypes has to be sorted by manufacturer; with
    // rows out of order, devices would be missing from a list without a message. For 224 the range
    // runs from the first id of at least 256 to the end of the table. With rows for 38, 109, 24576
    // and 24577, the id 224 gets the last two and 109 gets its one row. A manufacturer without
    // rows gets an empty range. The range is constexpr because its size is used below as an array
    // bound, and subrange gives both branches a matching type.
    constexpr auto types =
        manufacturer == 224
            ? std::ranges::subrange(std::ranges::lower_bound(deviceTypes, 256, {}, &DeviceType::manufacturer),
                                    std::end(deviceTypes))
            : std::ranges::equal_range(deviceTypes, manufacturer, {}, &DeviceType::manufacturer);
    // True for 38 and also for 224 itself, but false for 24576. One-byte codes of manufacturers
    // with a 16-bit id would otherwise stand in two places, under 224 and under their own id.
    constexpr bool hasShortCodes = manufacturer < 256;
    // Leaves out the expanded codes for 224, because its rows belong to many manufacturers and
    // their expanded codes already stand under each one's own id. No id makes both flags false:
    // 224 is below 256, and the ids from 256 up are not 224.
    constexpr bool hasExpandedCodes = manufacturer != 224;
    // The two flags count as 0 or 1, so their sum is the number of passes made below. Three
    // devices of manufacturer 38 need 3 * (1 + 1) = 6 entries, while three devices under 224 or
    // under 24576 need 3 * 1 = 3. The size has to agree with the conditions of the two passes. If
    // a pass is added or its condition changes without this line, entries stay unwritten or the
    // writing runs past the end.
    std::array<EnumEntry, types.size() * (hasShortCodes + hasExpandedCodes)> list;
    // Marks where the next pass starts to write. It stays at the beginning when the first pass is
    // skipped, so a manufacturer with a 16-bit id has its expanded codes from position 0 on.
    auto next = list.begin();
    // An ordinary if is enough here, since both passes compile for every manufacturer and the
    // condition is a constant.
    if (hasShortCodes)
    {
        // The .out member of the result is the position after the last entry written. Keeping it
        // in next makes the expanded codes follow the short ones; without it the second pass would
        // overwrite the first and leave the second half unwritten. For three devices, next moves
        // from 0 to 3. The order of deviceTypes is kept, so entry i here and entry i of the second
        // pass describe the same device.
        next = std::ranges::transform(types, next, [](const DeviceType& type) {
                   return EnumEntry{type.code, type.description, type.help};
               }).out;
    }
    // Runs after the short codes, or alone for a manufacturer with a 16-bit id. For 224 it is
    // skipped, and the list is already full at this point.
    if (hasExpandedCodes)
    {
        // Description and help are the same as in the short entry, so a device leads to the same
        // texts whichever of its two codes is met. The returned position is not needed, because
        // nothing is written after this pass.
        std::ranges::transform(types, next, [](const DeviceType& type) {
            return EnumEntry{type.ExpandedCode(), type.description, type.help};
        });
    }
    // The lambda is called on the spot and its result initialises a constexpr variable, so the
    // whole list is computed by the compiler. A write past the end of the array is then an error
    // in the build and not a fault at run time. The array type carries the length, so it differs
    // from one manufacturer to the next, which is why the variable is declared auto.
    return list;
}();

// The transmitter's own manufacturer: the other devices, and last the selected model.
template <std::uint32_t model>
inline constexpr auto ownModelCodes = [] {
    // The two extra places are for the short and the expanded code of the selected model. If
    // deviceTypes holds four devices of manufacturer 109, modelCodesOf has eight entries and this
    // list has ten. With no such devices the list would consist of the two extra entries alone.
    std::array<EnumEntry, modelCodesOf<109>.size() + 2> list;
    // Copies the short codes and then the expanded ones as they stand, and keeps the position
    // after them. Nothing is filtered, so if deviceTypes also had a row for the selected model,
    // its codes would appear twice in this list.
    const auto next = std::ranges::copy(modelCodesOf<109>, list.begin()).out;
    // The short code is the low byte of the model. A model of 0x1234, for example, gives 0x34 here
    // and the full 0x1234 in the next entry. The texts are ownText and ownHelp instead of a
    // description from deviceTypes.
    next[0] = {model & 0xFF, ownText, ownHelp};
    // Fills the last place of the array. The two indexes 0 and 1 match the + 2 in its size, so one
    // cannot change without the other.
    next[1] = {model, ownText, ownHelp};
    // As the model is a template argument, each model gets a list of its own, built by the
    // compiler. modelCodes uses the one for model4927.
    return list;
}();

// Ties a parameter row to the manufacturer whose models it lists, because the row alone is built
// from an id, a name and codes and is not given the manufacturer. The entries of modelCodes stand
// in ascending order of manufacturer, with gaps, so the position in that table says nothing about
// the id.
struct ModelCodes
{
    // The key for finding the row. It has 16 bits because ids such as 24576 do not fit in one
    // byte.
    std::uint16_t manufacturer;
    // Describes the model code parameter, with the codes that belong to the manufacturer above.
    Row row;
};

// Takes the manufacturer as a template argument because the default for codes has to pick a
// variable template at compile time. That one number also becomes the key, so key and default list
// cannot drift apart. Two entries of modelCodes pass their own codes instead: manufacturer 0 lists
// them by hand, and 109 uses ownModelCodes to include the selected model. The default refers to a
// variable with static storage, so the list behind it exists for the whole run of the program.
// Codes passed by a caller should last as long.
template <std::uint16_t manufacturer>
constexpr ModelCodes ModelCodesOf(Id id, std::string_view name, EnumEntries codes = modelCodesOf<manufacturer>)
{
    // Enum16 is used even where a list holds one-byte codes, because most lists also contain
    // expanded codes, and one parameter has to hold both kinds. The row for 224 has short codes
    // alone but is built in the same way. CodeTable marks these rows just as it marks the two in
    // registries below, where device_type_code covers the device types together with the selected
    // model, and company_identification_code covers the manufacturers listed at the top.
    return {manufacturer, Enum16(id, name, codes).CodeTable()};
}

// clang-format off
constexpr ModelCodes modelCodes[] = {
    ModelCodesOf<0>(Standard_model_code, "Standard_model_code",
                    ownValuesWithHelp<1, 2, 3, 7, 8, 16, 17, 18, 19, 20, 21, 22, 24, 99>),
    ModelCodesOf<3>(Ametek_model_code, "Ametek_model_code"),
    ModelCodesOf<10>(Brooks_Instrument_model_code, "Brooks_Instrument_model_code"),
    ModelCodesOf<13>(Daniel_Industries_model_code, "Daniel_Industries_model_code"),
    ModelCodesOf<14>(Delta_model_code, "Delta_model_code"),
    ModelCodesOf<17>(Endress_Hauser_model_code, "Endress_Hauser_model_code"),
    ModelCodesOf<18>(Fischer_Porter_model_code, "Fischer_Porter_model_code"),
    ModelCodesOf<19>(Fisher_Controls_model_code, "Fisher_Controls_model_code"),
    ModelCodesOf<20>(Foxboro_model_code, "Foxboro_model_code"),
    ModelCodesOf<21>(Fuji_model_code, "Fuji_model_code"),
    ModelCodesOf<22>(Hartmann_Braun_model_code, "Hartmann_Braun_model_code"),
    ModelCodesOf<23>(Honeywell_model_code, "Honeywell_model_code"),
    ModelCodesOf<25>(kayray_model_code, "kayray_model_code"),
    ModelCodesOf<26>(ABB_model_code, "ABB_model_code"),
    ModelCodesOf<29>(M_System_Co_model_code, "M_System_Co_model_code"),
    ModelCodesOf<31>(micro_motion_model_code, "micro_motion_model_code"),
    ModelCodesOf<32>(Moore_Industries_model_code, "Moore_Industries_model_code"),
    ModelCodesOf<33>(Moore_Products_model_code, "Moore_Products_model_code"),
    ModelCodesOf<37>(Ronan_model_code, "Ronan_model_code"),
    ModelCodesOf<38>(rosemount_model_code, "rosemount_model_code"),
    ModelCodesOf<39>(Peek_Measurement_model_code, "Peek_Measurement_model_code"),
    ModelCodesOf<40>(Actaris_Neptune_model_code, "Actaris_Neptune_model_code"),
    ModelCodesOf<42>(Siemens_model_code, "Siemens_model_code"),
    ModelCodesOf<44>(Toshiba_model_code, "Toshiba_model_code"),
    ModelCodesOf<46>(rosemount_analytical_model_code, "rosemount_analytical_model_code"),
    ModelCodesOf<47>(Valmet_Automation_model_code, "Valmet_Automation_model_code"),
    ModelCodesOf<48>(Flowserve_model_code, "Flowserve_model_code"),
    ModelCodesOf<50>(Viatran_model_code, "Viatran_model_code"),
    ModelCodesOf<54>(Yamatake_model_code, "Yamatake_model_code"),
    ModelCodesOf<55>(Yokogawa_model_code, "Yokogawa_model_code"),
    ModelCodesOf<59>(Solartron_Mobrey_model_code, "Solartron_Mobrey_model_code"),
    ModelCodesOf<61>(Princo_model_code, "Princo_model_code"),
    ModelCodesOf<62>(Smar_model_code, "Smar_model_code"),
    ModelCodesOf<63>(Foxboro_Eckardt_model_code, "Foxboro_Eckardt_model_code"),
    ModelCodesOf<64>(Measurement_Technology_model_code, "Measurement_Technology_model_code"),
    ModelCodesOf<66>(Samson_model_code, "Samson_model_code"),
    ModelCodesOf<67>(Sparling_Instruments_model_code, "Sparling_Instruments_model_code"),
    ModelCodesOf<69>(Krohne_model_code, "Krohne_model_code"),
    ModelCodesOf<71>(Druck_model_code, "Druck_model_code"),
    ModelCodesOf<73>(Elcon_Instruments_model_code, "Elcon_Instruments_model_code"),
    ModelCodesOf<77>(Westlock_Controls_model_code, "Westlock_Controls_model_code"),
    ModelCodesOf<78>(Drexelbrook_model_code, "Drexelbrook_model_code"),
    ModelCodesOf<79>(Saab_Tank_Control_model_code, "Saab_Tank_Control_model_code"),
    ModelCodesOf<80>(KTEK_model_code, "KTEK_model_code"),
    ModelCodesOf<82>(Draeger_model_code, "Draeger_model_code"),
    ModelCodesOf<84>(Meridian_model_code, "Meridian_model_code"),
    ModelCodesOf<85>(BTG_model_code, "BTG_model_code"),
    ModelCodesOf<86>(Magnetrol_model_code, "Magnetrol_model_code"),
    ModelCodesOf<87>(Metso_Automation_model_code, "Metso_Automation_model_code"),
    ModelCodesOf<88>(Milltronics_model_code, "Milltronics_model_code"),
    ModelCodesOf<90>(Anderson_Instrument_Company_model_code, "Anderson_Instrument_Company_model_code"),
    ModelCodesOf<91>(Inor_model_code, "Inor_model_code"),
    ModelCodesOf<92>(Robertshaw_model_code, "Robertshaw_model_code"),
    ModelCodesOf<93>(PEPPERL_FUCHS_model_code, "PEPPERL_FUCHS_model_code"),
    ModelCodesOf<94>(Accutech_model_code, "Accutech_model_code"),
    ModelCodesOf<96>(Bourdon_Haenni_model_code, "Bourdon_Haenni_model_code"),
    ModelCodesOf<97>(Knick_model_code, "Knick_model_code"),
    ModelCodesOf<98>(VEGA_model_code, "VEGA_model_code"),
    ModelCodesOf<99>(MTS_SYS_CORPS_model_code, "MTS_SYS_CORPS_model_code"),
    ModelCodesOf<100>(Oval_model_code, "Oval_model_code"),
    ModelCodesOf<101>(Masoneilan_model_code, "Masoneilan_model_code"),
    ModelCodesOf<102>(Besta_model_code, "Besta_model_code"),
    ModelCodesOf<103>(Ohmart_model_code, "Ohmart_model_code"),
    ModelCodesOf<104>(Harold_Beck_and_Sons_model_code, "Harold_Beck_and_Sons_model_code"),
    ModelCodesOf<107>(Wika_model_code, "Wika_model_code"),
    ModelCodesOf<108>(Bopp_Reuther_Heinrichs_model_code, "Bopp_Reuther_Heinrichs_model_code"),
    ModelCodesOf<109>(Tolvane_model_code, "Tolvane_model_code", ownModelCodes<model4927>),
    ModelCodesOf<113>(Apparatebau_Hundsbach_model_code, "Apparatebau_Hundsbach_model_code"),
    ModelCodesOf<114>(Dynisco_model_code, "Dynisco_model_code"),
    ModelCodesOf<116>(Direct_Measurement_model_code, "Direct_Measurement_model_code"),
    ModelCodesOf<117>(Klay_model_code, "Klay_model_code"),
    ModelCodesOf<120>(Buerkert_Fluid_Control_Systems_model_code, "Buerkert_Fluid_Control_Systems_model_code"),
    ModelCodesOf<124>(GLI_model_code, "GLI_model_code"),
    ModelCodesOf<126>(Paper_Machine_Components_model_code, "Paper_Machine_Components_model_code"),
    ModelCodesOf<127>(Labom_model_code, "Labom_model_code"),
    ModelCodesOf<128>(Danfoss_model_code, "Danfoss_model_code"),
    ModelCodesOf<129>(Turbo_model_code, "Turbo_model_code"),
    ModelCodesOf<130>(Tokyo_Keiso_model_code, "Tokyo_Keiso_model_code"),
    ModelCodesOf<131>(SMC_model_code, "SMC_model_code"),
    ModelCodesOf<132>(Status_Instruments_model_code, "Status_Instruments_model_code"),
    ModelCodesOf<133>(Huakong_model_code, "Huakong_model_code"),
    ModelCodesOf<134>(Duon_System_model_code, "Duon_System_model_code"),
    ModelCodesOf<135>(Vortek_Instruments_model_code, "Vortek_Instruments_model_code"),
    ModelCodesOf<137>(Action_Instruments_model_code, "Action_Instruments_model_code"),
    ModelCodesOf<140>(Magtech_model_code, "Magtech_model_code"),
    ModelCodesOf<141>(Rueger_model_code, "Rueger_model_code"),
    ModelCodesOf<142>(Mettler_Toledo_model_code, "Mettler_Toledo_model_code"),
    ModelCodesOf<143>(Det_Tronics_model_code, "Det_Tronics_model_code"),
    ModelCodesOf<144>(Thermo_MeasureTech_model_code, "Thermo_MeasureTech_model_code"),
    ModelCodesOf<145>(Dezurik_model_code, "Dezurik_model_code"),
    ModelCodesOf<146>(Phase_Dynamics_model_code, "Phase_Dynamics_model_code"),
    ModelCodesOf<147>(Welltech_model_code, "Welltech_model_code"),
    ModelCodesOf<153>(Metran_model_code, "Metran_model_code"),
    ModelCodesOf<154>(Milton_Roy_model_code, "Milton_Roy_model_code"),
    ModelCodesOf<155>(PMV_model_code, "PMV_model_code"),
    ModelCodesOf<156>(Turck_model_code, "Turck_model_code"),
    ModelCodesOf<157>(Panametrics_model_code, "Panametrics_model_code"),
    ModelCodesOf<158>(Stahl_model_code, "Stahl_model_code"),
    ModelCodesOf<159>(Analytical_Technology_Inc_model_code, "Analytical_Technology_Inc_model_code"),
    ModelCodesOf<160>(FINT_model_code, "FINT_model_code"),
    ModelCodesOf<161>(BERTHOLD_model_code, "BERTHOLD_model_code"),
    ModelCodesOf<162>(InterCorr_model_code, "InterCorr_model_code"),
    ModelCodesOf<166>(Fluid_Components_model_code, "Fluid_Components_model_code"),
    ModelCodesOf<169>(Invensys_model_code, "Invensys_model_code"),
    ModelCodesOf<171>(Tyco_Valve_Controls_model_code, "Tyco_Valve_Controls_model_code"),
    ModelCodesOf<173>(JTec_Associates_model_code, "JTec_Associates_model_code"),
    ModelCodesOf<174>(Tracerco_model_code, "Tracerco_model_code"),
    ModelCodesOf<176>(Phoenix_Contact_model_code, "Phoenix_Contact_model_code"),
    ModelCodesOf<178>(Amer_Level_Instr_model_code, "Amer_Level_Instr_model_code"),
    ModelCodesOf<180>(YTC_model_code, "YTC_model_code"),
    ModelCodesOf<181>(Pyromation_Inc_model_code, "Pyromation_Inc_model_code"),
    ModelCodesOf<182>(Satron_Instruments_model_code, "Satron_Instruments_model_code"),
    ModelCodesOf<185>(BD_Sensors_model_code, "BD_Sensors_model_code"),
    ModelCodesOf<188>(APLISENS_model_code, "APLISENS_model_code"),
    ModelCodesOf<189>(Badger_Meter_model_code, "Badger_Meter_model_code"),
    ModelCodesOf<191>(GP_50_model_code, "GP_50_model_code"),
    ModelCodesOf<192>(Kongsberg_Maritime_model_code, "Kongsberg_Maritime_model_code"),
    ModelCodesOf<193>(ASA_SpA_model_code, "ASA_SpA_model_code"),
    ModelCodesOf<194>(Hengesbach_model_code, "Hengesbach_model_code"),
    ModelCodesOf<195>(Lanlian_Instruments_model_code, "Lanlian_Instruments_model_code"),
    ModelCodesOf<196>(Spectrum_Controls_model_code, "Spectrum_Controls_model_code"),
    ModelCodesOf<197>(Kajaani_Process_Measurements_model_code, "Kajaani_Process_Measurements_model_code"),
    ModelCodesOf<198>(FAFNIR_model_code, "FAFNIR_model_code"),
    ModelCodesOf<199>(SICK_model_code, "SICK_model_code"),
    ModelCodesOf<202>(Spirax_Sarco_Italy_model_code, "Spirax_Sarco_Italy_model_code"),
    ModelCodesOf<204>(Tecfluid_SA_model_code, "Tecfluid_SA_model_code"),
    ModelCodesOf<206>(Roost_model_code, "Roost_model_code"),
    ModelCodesOf<207>(KOSO_model_code, "KOSO_model_code"),
    ModelCodesOf<211>(HEINRICHS_model_code, "HEINRICHS_model_code"),
    ModelCodesOf<212>(SIC_model_code, "SIC_model_code"),
    ModelCodesOf<213>(HACH_LANGE_model_code, "HACH_LANGE_model_code"),
    ModelCodesOf<219>(Spectrex_model_code, "Spectrex_model_code"),
    ModelCodesOf<223>(General_Monitors_model_code, "General_Monitors_model_code"),
    ModelCodesOf<224>(manufacturer_expansion_model_code, "manufacturer_expansion_model_code"),
    ModelCodesOf<249>(HCF_model_code, "HCF_model_code"),
    ModelCodesOf<24576>(ExSaf_model_code, "ExSaf_model_code"),
    ModelCodesOf<24577>(SEOJIN_INSTECH_model_code, "SEOJIN_INSTECH_model_code"),
    ModelCodesOf<24578>(TASI_FLOW_model_code, "TASI_FLOW_model_code"),
    ModelCodesOf<24579>(Daehan_Control_model_code, "Daehan_Control_model_code"),
    ModelCodesOf<24580>(APM_model_code, "APM_model_code"),
    ModelCodesOf<24581>(ORANGE_INST_UK_model_code, "ORANGE_INST_UK_model_code"),
    ModelCodesOf<24582>(BARTEC_model_code, "BARTEC_model_code"),
    ModelCodesOf<24583>(Detcon_model_code, "Detcon_model_code"),
    ModelCodesOf<24584>(MSA_model_code, "MSA_model_code"),
    ModelCodesOf<24585>(METROVAL_model_code, "METROVAL_model_code"),
    ModelCodesOf<24586>(Etalon_Rus_model_code, "Etalon_Rus_model_code"),
    ModelCodesOf<24587>(JOGLER_model_code, "JOGLER_model_code"),
    ModelCodesOf<24588>(KSB_model_code, "KSB_model_code"),
    ModelCodesOf<24589>(Richter_CT_model_code, "Richter_CT_model_code"),
    ModelCodesOf<24590>(NET_SAFETY_model_code, "NET_SAFETY_model_code"),
    ModelCodesOf<24591>(SECanada_model_code, "SECanada_model_code"),
    ModelCodesOf<24592>(SUPCON_model_code, "SUPCON_model_code"),
    ModelCodesOf<24593>(DKK_TOA_model_code, "DKK_TOA_model_code"),
    ModelCodesOf<24594>(Dwyer_Instruments_model_code, "Dwyer_Instruments_model_code"),
    ModelCodesOf<24595>(FineTek_model_code, "FineTek_model_code"),
    ModelCodesOf<24596>(TopWorx_model_code, "TopWorx_model_code"),
    ModelCodesOf<24597>(HOFFER_FLOW_CNTRLS_model_code, "HOFFER_FLOW_CNTRLS_model_code"),
    ModelCodesOf<24598>(DUST_NETWORKS_model_code, "DUST_NETWORKS_model_code"),
    ModelCodesOf<24599>(Forbes_Marshall_model_code, "Forbes_Marshall_model_code"),
    ModelCodesOf<24600>(All_Measures_Ltd_model_code, "All_Measures_Ltd_model_code"),
    ModelCodesOf<24601>(MACTek_model_code, "MACTek_model_code"),
    ModelCodesOf<24602>(CSI_model_code, "CSI_model_code"),
    ModelCodesOf<24603>(TC_Fluid_Control_model_code, "TC_Fluid_Control_model_code"),
    ModelCodesOf<24604>(Rohrback_Cosasco_model_code, "Rohrback_Cosasco_model_code"),
    ModelCodesOf<24605>(AirSprite_model_code, "AirSprite_model_code"),
    ModelCodesOf<24606>(Microcyber_model_code, "Microcyber_model_code"),
    ModelCodesOf<24607>(TIG_model_code, "TIG_model_code"),
    ModelCodesOf<24608>(ifm_prover_Gmbh_model_code, "ifm_prover_Gmbh_model_code"),
    ModelCodesOf<24609>(FLEXIM_model_code, "FLEXIM_model_code"),
    ModelCodesOf<24610>(TOKIMEC_model_code, "TOKIMEC_model_code"),
    ModelCodesOf<24611>(SBEM_model_code, "SBEM_model_code"),
    ModelCodesOf<24612>(SkoFlo_Industries_model_code, "SkoFlo_Industries_model_code"),
    ModelCodesOf<24613>(StoneL_Corporation_model_code, "StoneL_Corporation_model_code"),
    ModelCodesOf<24614>(EUREKA_FLOW_model_code, "EUREKA_FLOW_model_code"),
    ModelCodesOf<24615>(BEKA_associates_model_code, "BEKA_associates_model_code"),
    ModelCodesOf<24616>(CAPSTAR_AUTOMATION_model_code, "CAPSTAR_AUTOMATION_model_code"),
    ModelCodesOf<24617>(Pulsar_model_code, "Pulsar_model_code"),
    ModelCodesOf<24618>(Elemer_model_code, "Elemer_model_code"),
    ModelCodesOf<24619>(Soft_Tech_Group_model_code, "Soft_Tech_Group_model_code"),
    ModelCodesOf<24620>(FUJIAN_WIDEPLUS_PRECISION_INSTR_model_code, "FUJIAN_WIDEPLUS_PRECISION_INSTR_model_code"),
    ModelCodesOf<24621>(ENOTEC_GmbH_model_code, "ENOTEC_GmbH_model_code"),
    ModelCodesOf<24622>(Val_Controls_AS_model_code, "Val_Controls_AS_model_code"),
    ModelCodesOf<24623>(Kurz_Instruments_model_code, "Kurz_Instruments_model_code"),
    ModelCodesOf<24624>(E_Senza_Technologies_model_code, "E_Senza_Technologies_model_code"),
    ModelCodesOf<24625>(Crowcon_model_code, "Crowcon_model_code"),
    ModelCodesOf<24626>(GEORGIN_model_code, "GEORGIN_model_code"),
    ModelCodesOf<24627>(Eldridge_Products_model_code, "Eldridge_Products_model_code"),
    ModelCodesOf<24628>(DDTOP_model_code, "DDTOP_model_code"),
    ModelCodesOf<24629>(KSR_Kuebler_model_code, "KSR_Kuebler_model_code"),
    ModelCodesOf<24630>(Armstrong_Intl_model_code, "Armstrong_Intl_model_code"),
    ModelCodesOf<24631>(Hitachi_High_Tech_model_code, "Hitachi_High_Tech_model_code"),
    ModelCodesOf<24632>(AMFLOW_model_code, "AMFLOW_model_code"),
    ModelCodesOf<24633>(Fluidwell_model_code, "Fluidwell_model_code"),
};
// clang-format on

constexpr Row registries[] = {
    Enum16(device_type_code, "device_type_code", deviceTypesWith<model4927>).CodeTable(),
    Enum16(company_identification_code, "company_identification_code", manufacturers).CodeTable(),
};
}
