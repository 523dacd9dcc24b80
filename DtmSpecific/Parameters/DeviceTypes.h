#pragma once

#include "DtmSpecific/Parameters/ParameterRow.h"

#include <algorithm>

// The device types that the HART registry names.
namespace ParameterTable
{
// The two models of the transmitter: their manufacturer, 109, and their device types.
constexpr std::uint32_t model4927 = 109 * 256 + 235;
constexpr std::uint32_t model3719 = 109 * 256 + 234;

struct DeviceType
{
    std::uint16_t manufacturer;
    std::uint8_t code;
    std::string_view description;
    std::string_view help = {};

    // The code that is unique among all manufacturers. Those with a 16-bit id share the prefix 224.
    constexpr std::uint32_t ExpandedCode() const { return (manufacturer < 256 ? manufacturer : 224) * 256U + code; }
};

// clang-format off
constexpr DeviceType deviceTypes[] = {
    {3, 0x04, "newthermox", ownHelp},
    {10, 0x01, "tri20", ownHelp}, {10, 0x02, "brooks38xxva", ownHelp}, {10, 0x03, "brooks99xxoval"},
    {10, 0x04, "quantim", ownHelp},
    {13, 0x14, "gas_usm"}, {13, 0x28, "liquid_usm"},
    {14, 0x01, "ht"},
    {17, 0x03, "fmu860"}, {17, 0x04, "fmu861"}, {17, 0x05, "fmu862"}, {17, 0x06, "fmr130"}, {17, 0x07, "cerabar_s"},
    {17, 0x08, "fec12"}, {17, 0x09, "deltabar_s"}, {17, 0x0A, "fmu231"}, {17, 0x0B, "deltapilot"},
    {17, 0x0C, "fmr23x"}, {17, 0x0D, "fmp200"}, {17, 0x0E, "cerabar_m"}, {17, 0x0F, "fmr2xx"}, {17, 0x10, "fmr53x"},
    {17, 0x11, "fmu4x"}, {17, 0x12, "fmp4x"}, {17, 0x13, "fmg60"}, {17, 0x14, "nrf590"}, {17, 0x17, "deltabars"},
    {17, 0x18, "cerabars"}, {17, 0x19, "cerabar_m_5x"}, {17, 0x1A, "deltapilots"}, {17, 0x1B, "fmu9x"},
    {17, 0x1D, "fmi5x"}, {17, 0x1E, "fmr25x"}, {17, 0x1F, "fmr54x"}, {17, 0x20, "fmp4x_i"},
    {17, 0x21, "deltabar_m_5x"}, {17, 0x23, "deltapilot_m_5x"}, {17, 0x24, "waterpilot_2x"}, {17, 0x32, "promag33"},
    {17, 0x33, "prowirl70"}, {17, 0x34, "promass63"}, {17, 0x35, "promag39"}, {17, 0x36, "promag35s"},
    {17, 0x37, "prowirl77"}, {17, 0x39, "promass60"}, {17, 0x40, "proson_f"}, {17, 0x41, "promag50"},
    {17, 0x42, "promag53"}, {17, 0x43, "promag51"}, {17, 0x44, "promag55"}, {17, 0x45, "promag10"},
    {17, 0x46, "promag23"}, {17, 0x50, "promass80"}, {17, 0x51, "promass83"}, {17, 0x52, "promass84"},
    {17, 0x53, "promass40"}, {17, 0x56, "prowirl72"}, {17, 0x57, "prowirl73"}, {17, 0x58, "pflow90"},
    {17, 0x59, "pflow93"}, {17, 0x61, "pflow92"}, {17, 0x62, "pflow91"}, {17, 0x64, "at70"}, {17, 0x65, "t_mass65"},
    {17, 0x78, "tmd832"}, {17, 0x79, "tmd833"}, {17, 0x7C, "tmd842"}, {17, 0x8C, "mypro_ph"}, {17, 0x8D, "mypro_lfc"},
    {17, 0x8E, "mypro_lfi"}, {17, 0xB5, "nmt530"}, {17, 0xB6, "nms530"}, {17, 0xC8, "tmt182"}, {17, 0xC9, "tmt122"},
    {17, 0xCA, "tmt162"}, {17, 0xCB, "tmt142"},
    {18, 0x07, "xm2000"}, {18, 0x08, "xe4000"}, {18, 0x0E, "vt1000"}, {18, 0x0F, "vm1000"}, {18, 0x19, "xm1000"},
    {18, 0x1A, "sm1000"}, {18, 0x42, "pth"}, {18, 0x50, "tb82ph"}, {18, 0x51, "tb82orp"}, {18, 0x52, "tb82pion"},
    {18, 0x53, "tb82iconc"}, {18, 0x54, "tb82cond"}, {18, 0x55, "tb82conc"}, {18, 0x56, "tb82tecond"},
    {18, 0x57, "tb82teconc"}, {18, 0x58, "tb82tccond"}, {18, 0x59, "tb82tcconc"},
    {19, 0x03, "dvc6000"}, {19, 0x05, "dvc2000"}, {19, 0x08, "position_monitor_4320"},
    {20, 0x01, "mag2"}, {20, 0x02, "iaspt_premium_2"}, {20, 0x03, "cr876"}, {20, 0x04, "ec876"}, {20, 0x05, "ph876"},
    {20, 0x1D, "imv31"}, {20, 0x1E, "vortex_84"}, {20, 0x28, "imt96"}, {20, 0x29, "imt25"}, {20, 0x2E, "ia_pressure"},
    {20, 0x2F, "imv_25"}, {20, 0x30, "fox_875ph"}, {20, 0x33, "itvortex"}, {20, 0x34, "cft50"},
    {20, 0x35, "fox_875cr"}, {20, 0x36, "fox_875ec"}, {20, 0x38, "rtt15"}, {20, 0x7D, "cft30x"},
    {21, 0x01, "fcx_ac"}, {21, 0x02, "fcx_a2c2"}, {21, 0x81, "frc"},
    {22, 0x03, "teu471"}, {22, 0x04, "teu421"}, {22, 0x05, "teu211"}, {22, 0x06, "ts11"}, {22, 0x08, "th02"},
    {22, 0x40, "tzid"}, {22, 0x41, "tzidc"}, {22, 0x85, "as800"}, {22, 0x87, "contrac"},
    {23, 0x01, "st3000"}, {23, 0x02, "stt25t"}, {23, 0x03, "hwflow"}, {23, 0x04, "stt25h"}, {23, 0x05, "herculine"},
    {23, 0x06, "smartcet"}, {23, 0x07, "stt17h"}, {23, 0x08, "stt2500"}, {23, 0x09, "stt25s"},
    {23, 0x0A, "smartcet5500"}, {23, 0x50, "twm9000"},
    {25, 0x08, "level_4050"}, {25, 0x09, "density_3680"}, {25, 0x0A, "kayray4790"}, {25, 0x0B, "accu_pulse_pro"},
    {25, 0x0F, "steam_quality_3280"},
    {26, 0x01, "ksx"}, {26, 0x02, "abb_600t"}, {26, 0x03, "abb_2600t_268"}, {26, 0x04, "abb_2600t_262_264"},
    {26, 0x05, "abb_2600t_364"}, {26, 0x07, "abb_2600t_266"}, {26, 0x08, "abb_kst"}, {26, 0x09, "th01"},
    {26, 0x0A, "abb_658t"}, {26, 0x0B, "ttx300_series"}, {26, 0x0C, "abb_652"}, {26, 0x0D, "ttx200"},
    {26, 0x0F, "abb_665"}, {26, 0x10, "deltapi_kt"}, {26, 0x18, "magmaster"}, {26, 0x1A, "fvs4000"},
    {26, 0x1B, "fam540"}, {26, 0x1C, "fmt500ig"}, {26, 0x1D, "fsm4000"}, {26, 0x1E, "fex300"}, {26, 0x1F, "fex100"},
    {26, 0x21, "abb_2600ph"}, {26, 0x23, "tb82ph_comb"}, {26, 0x24, "tb82ec_comb"}, {26, 0x25, "tb82te_comb"},
    {26, 0x26, "tb82tc_comb"}, {26, 0x27, "fmt300"}, {26, 0x29, "ufte_pa"}, {26, 0x2A, "ufte_ff"},
    {26, 0x30, "apa592ph"}, {26, 0x34, "az200"}, {26, 0x89, "abb_263_265_2000t"}, {26, 0x8A, "abb_2600t_267"},
    {26, 0x8C, "abb_261"}, {26, 0x8D, "edp300"}, {26, 0x8E, "abb_2600t_266_mv"}, {26, 0x99, "nhu200_wl"},
    {29, 0x01, "b6u"}, {29, 0x02, "b3hu"}, {29, 0x03, "m_system_27hu"},
    {31, 0x07, "mass_flow_9712"}, {31, 0x14, "mass_flow_9720"}, {31, 0x15, "mass_flow_9739"},
    {31, 0x1E, "mass_flow_9701"}, {31, 0x24, "mvd_2000_io"}, {31, 0x25, "mvd_1000_io"}, {31, 0x26, "mvd_2000_is"},
    {31, 0x27, "mvd_1000_is"}, {31, 0x29, "mvd_1000_ao"}, {31, 0x2A, "mvd_2000_ao"}, {31, 0x34, "mass_flow_2400s"},
    {31, 0x3A, "analog_2200s"}, {31, 0x41, "mvd_3000"},
    {32, 0x01, "trz"}, {32, 0x03, "thz"}, {32, 0x04, "thz2"}, {32, 0x05, "htz"}, {32, 0x06, "tcm"},
    {33, 0x01, "moore340a"}, {33, 0x02, "moore340b"}, {33, 0x03, "moore344"}, {33, 0x05, "prime330"},
    {33, 0x06, "moore340a2"}, {33, 0x08, "moore340b2"}, {33, 0x09, "moore3442"}, {33, 0x0A, "moore340s"},
    {33, 0x0B, "moore343"}, {33, 0x0C, "moore760d"}, {33, 0x0D, "moore345"},
    {37, 0x02, "x96_d"}, {37, 0x03, "x96_l"}, {37, 0x04, "x96_w"}, {37, 0x05, "x96_ld"}, {37, 0x06, "x99_md"},
    {38, 0x01, "pressure_3051"}, {38, 0x02, "temperature_3044"}, {38, 0x03, "pressure_1151s"},
    {38, 0x04, "mag_flow_8712"}, {38, 0x05, "pressure_2001"}, {38, 0x06, "pressure_3051c"},
    {38, 0x0B, "pressure_3001l"}, {38, 0x0C, "mag_flow_8712H"}, {38, 0x0D, "temperature_3044C"},
    {38, 0x0E, "pressure_3001c"}, {38, 0x0F, "pressure_3051clp"}, {38, 0x10, "vortex_flow_8800"},
    {38, 0x11, "htg_3201"}, {38, 0x12, "pressure_1152s"}, {38, 0x13, "htg_3202"}, {38, 0x14, "pressure_3001s"},
    {38, 0x15, "multi_3095FT"}, {38, 0x16, "mv_3095"}, {38, 0x17, "temperature_544"}, {38, 0x18, "temperature_644"},
    {38, 0x19, "temperature_3144"}, {38, 0x1A, "temperature_3244"}, {38, 0x1B, "level_3700"}, {38, 0x1C, "level_3750"},
    {38, 0x1D, "TRI_LOOP"}, {38, 0x1E, "c_3095"}, {38, 0x1F, "mm_3095"}, {38, 0x20, "tank_3701"},
    {38, 0x21, "level_3300"}, {38, 0x22, "asu_3702"}, {38, 0x23, "pressure_2088s"}, {38, 0x24, "probar"},
    {38, 0x25, "massprobar"}, {38, 0x26, "prov"}, {38, 0x27, "pressure_2090s"}, {38, 0x28, "probar_uc"},
    {38, 0x29, "d_2055"}, {38, 0x2A, "pv_3095"}, {38, 0x2D, "sentry"}, {38, 0x2F, "proplate_uc"},
    {38, 0x36, "pressure_1810"}, {38, 0x37, "mag_flow_8712d"}, {38, 0x38, "pressure_4600"},
    {38, 0x3A, "vortex_flow_8800d"}, {38, 0x3B, "temperature_248"}, {38, 0x3C, "mag_flow_8732"},
    {38, 0x40, "pressure_2088lp"}, {38, 0x41, "level_5600"}, {38, 0x42, "presssure_951"}, {38, 0x43, "level_5400"},
    {38, 0x44, "pressure_3051s_sis"}, {38, 0x45, "temperature_3144p_sis"}, {38, 0x47, "pressure_4500"},
    {38, 0x49, "pressure_3051smv_fcmef"}, {38, 0x4A, "pressure_3051s_diag"}, {38, 0x4B, "pressure_3051smv_dpvo"},
    {38, 0x4E, "wireless_gateway"}, {38, 0x50, "level_3100"}, {38, 0x51, "level_5300"}, {38, 0x55, "pressure_2051"},
    {38, 0x56, "pressure_2051lp"}, {38, 0x57, "mag_flow_8712e"}, {38, 0x80, "generic"},
    {39, 0x00, "peek900densitometer"},
    {40, 0x01, "nexgen"},
    {42, 0x01, "micro_k"}, {42, 0x02, "sitrans_l"}, {42, 0x03, "sipan_ph"}, {42, 0x04, "sitrans_fus"},
    {42, 0x05, "sipan_lf"}, {42, 0x06, "sipan_o2"}, {42, 0x07, "sitrans_lr"}, {42, 0x0A, "sitrans_phs"},
    {42, 0x0B, "sitrans_pds"}, {42, 0x0C, "sitrans_pes"}, {42, 0x0D, "sitrans_pms"}, {42, 0x0F, "sitrans_t2k"},
    {42, 0x10, "sitrans_tw"}, {42, 0x12, "sitrans_tkh"}, {42, 0x13, "sitrans_th300"}, {42, 0x15, "sipart_ps2"},
    {42, 0x16, "sitrans_fm"}, {42, 0x17, "sitrans_fva"}, {42, 0x18, "sitrans_fm_magflo"},
    {42, 0x19, "sitrans_fc_massflo"}, {42, 0x1A, "sitrans_fm_it2_tm2"}, {42, 0x1D, "sitrans_p300"},
    {42, 0x1F, "sitrans_tr300"},
    {44, 0x02, "ap3100"}, {44, 0x03, "ap3110"}, {44, 0x04, "ap3120"}, {44, 0x05, "ap3140"}, {44, 0x06, "ap3150"},
    {44, 0x07, "ap3170"}, {44, 0x08, "ap3180"}, {44, 0x09, "ap3190"}, {44, 0x0A, "lf220"},
    {46, 0x06, "ph_1181"}, {46, 0x07, "conductivity_1181"}, {46, 0x0A, "ph_1054"}, {46, 0x0B, "conductivity_1054"},
    {46, 0x0C, "oxymitter_4000"}, {46, 0x0D, "wc_3000"}, {46, 0x0E, "ra3081fg"}, {46, 0x0F, "opm_2000r"},
    {46, 0x10, "ocx_4000"}, {46, 0x14, "ph_3081"}, {46, 0x15, "c_3081"}, {46, 0x16, "ra3081_81con"},
    {46, 0x17, "ra3081_81t"}, {46, 0x18, "ocx_cl_oz_5081a"}, {46, 0x19, "conductivity_5081c_t"}, {46, 0x1A, "ph_5081"},
    {46, 0x1B, "xmt_a"}, {46, 0x1C, "xmt_c_t"}, {46, 0x1D, "xmt_ph"}, {46, 0x1E, "oxygen_5081fg"},
    {46, 0x1F, "ph_orp_6081_p"}, {46, 0x20, "conductivity_6081c_wireless"}, {46, 0x2B, "xs_o2"},
    {46, 0x50, "ph_orp_54"}, {46, 0x51, "c_54"}, {46, 0x52, "ra52eph_orp"}, {46, 0x53, "ra54ea"},
    {46, 0x55, "di_analyzer_1056"}, {46, 0x56, "model_56"},
    {47, 0x01, "psmart"}, {47, 0x3C, "smartpulp"}, {47, 0x3D, "smartlx"}, {47, 0x3E, "mcai"}, {47, 0x3F, "smartlc"},
    {47, 0x40, "mca"},
    {48, 0x01, "logix_12xx"}, {48, 0x02, "kemmer_c2100"}, {48, 0x03, "logix_520"}, {48, 0x04, "Logix_3200iq"},
    {48, 0x05, "logix_3200md"}, {48, 0x06, "logix_520md"},
    {50, 0x01, "viatran970"}, {50, 0x2E, "viatran_ia_pressure"},
    {54, 0x01, "magnew"}, {54, 0x02, "st3000"}, {54, 0x03, "svp"}, {54, 0x04, "thermoplus"}, {54, 0x05, "ptg"},
    {54, 0x08, "magnew_2w"}, {54, 0x0C, "magnew4w"}, {54, 0x0D, "at9000"},
    {55, 0x01, "yewflo"}, {55, 0x02, "yt200"}, {55, 0x03, "unicom"}, {55, 0x04, "eja"}, {55, 0x05, "admag_ae"},
    {55, 0x06, "am11"}, {55, 0x08, "admag_se"}, {55, 0x09, "yta"}, {55, 0x0A, "yta70e"}, {55, 0x0B, "dyf"},
    {55, 0x0C, "zr202"}, {55, 0x0D, "zr402"}, {55, 0x14, "isc202"}, {55, 0x15, "ph202"}, {55, 0x16, "sc202"},
    {55, 0x18, "do202"}, {55, 0x27, "ph150"}, {55, 0x28, "sc150"}, {55, 0x2B, "ph450"}, {55, 0x2C, "sc450"},
    {55, 0x2D, "isc450"}, {55, 0x40, "rotamass"}, {55, 0x41, "ramc"}, {55, 0x42, "rcct_f3"}, {55, 0x50, "axfa11"},
    {55, 0x51, "ejx"}, {55, 0x52, "axfa14"}, {55, 0x53, "av550g"}, {55, 0x54, "ejx_mv"}, {55, 0x57, "axr"},
    {55, 0x58, "flxa21_ph"}, {55, 0x59, "flxa21_sc"}, {55, 0x5A, "flxa21_isc"}, {55, 0x5B, "flxa21_do"},
    {59, 0x13, "solartron4301"}, {59, 0x14, "solartron3301"}, {59, 0x15, "msp100"}, {59, 0x21, "level_3300"},
    {59, 0x29, "mlt100"}, {59, 0x2A, "solartron4291"}, {59, 0x2B, "msm400"}, {59, 0x2C, "msl600"},
    {59, 0x2D, "mcu900"}, {59, 0x2E, "msp900_400"}, {59, 0x2F, "mrl700"}, {59, 0x30, "mrl800"}, {59, 0x31, "mrl850"},
    {61, 0x01, "l4610"},
    {62, 0x01, "ld301"}, {62, 0x02, "tt301"}, {62, 0x03, "fy301"}, {62, 0x04, "ld291"}, {62, 0x05, "tp301"},
    {62, 0x06, "dt301"}, {62, 0x0A, "ld400"},
    {63, 0x01, "tsv175"}, {63, 0x02, "dmu130"}, {63, 0x03, "ti_rtt20"}, {63, 0x04, "srd991"}, {63, 0x05, "dmu140"},
    {63, 0x06, "srd960"},
    {64, 0x15, "mtl4841"}, {64, 0x22, "mtl8512"},
    {66, 0xEF, "samson373x_3"}, {66, 0xF9, "samson3780"},
    {67, 0xEE, "fm6xx"},
    {69, 0xD2, "ufc400"}, {69, 0xD3, "tt51cr"}, {69, 0xD4, "gfc_300_steam"}, {69, 0xD5, "gfc_300_gas"},
    {69, 0xD9, "ifc100"}, {69, 0xDB, "tt50cr"}, {69, 0xDD, "mfc300"}, {69, 0xDE, "vfc070"}, {69, 0xE2, "esk2a"},
    {69, 0xE3, "ifc300"}, {69, 0xE4, "optiflex1300c"}, {69, 0xE5, "optiwave7300c"}, {69, 0xE6, "m8e"},
    {69, 0xE7, "ufc030"}, {69, 0xE8, "mfc05x"}, {69, 0xE9, "ifc040"}, {69, 0xEA, "m10"}, {69, 0xEB, "ifc210"},
    {69, 0xEC, "bm102"}, {69, 0xED, "vfm31"}, {69, 0xEE, "bm100"}, {69, 0xEF, "ifc020"}, {69, 0xF0, "vfm1091"},
    {69, 0xF2, "eskii"}, {69, 0xF3, "ifc110"}, {69, 0xF4, "ifc090"}, {69, 0xF5, "ufc500"}, {69, 0xF6, "ifc010"},
    {69, 0xF7, "mfc08x"}, {69, 0xF8, "ifc080"}, {69, 0xF9, "bm70"},
    {71, 0xE9, "rtx1000h_gauge"}, {71, 0xEC, "rtx1000h_sg"}, {71, 0xEF, "rtx1000h_abs"},
    {73, 0xEB, "ao895"}, {73, 0xEC, "ai895"}, {73, 0xED, "mux_2700_f"}, {73, 0xEE, "mux_2700_e"},
    {77, 0x01, "icot"}, {77, 0x02, "smartcal"}, {77, 0x03, "d_epic"}, {77, 0x04, "d_epic_esd"},
    {78, 0x02, "universal_iii"}, {78, 0xEB, "usonic"},
    {79, 0xED, "saab_5600"}, {79, 0xEF, "tankradarpro"},
    {80, 0x67, "spm100"}, {80, 0x72, "at100_vol"}, {80, 0x73, "at100_2_vol"}, {80, 0x76, "at100_temp_vol"},
    {80, 0x77, "at100_2_temp_vol"}, {80, 0x78, "at100"}, {80, 0x7A, "at100_lcd"}, {80, 0x7B, "at100_2_lcd"},
    {80, 0x7E, "at100_temp_lcd"}, {80, 0x7F, "at100_2_temp_lcd"}, {80, 0x98, "mt2000"}, {80, 0xCB, "spm200"},
    {82, 0xE9, "pir_7000"}, {82, 0xEB, "polytron7000"}, {82, 0xED, "polytron2_ir"}, {82, 0xF7, "polytron2"},
    {84, 0xF8, "msp2002"}, {84, 0xF9, "mst9500"},
    {85, 0xDE, "hcm_8000"},
    {86, 0xE2, "model_r82"}, {86, 0xE3, "e3_modulevel"}, {86, 0xE4, "model_355"}, {86, 0xE5, "model_705_3x"},
    {86, 0xE6, "model_rx5"}, {86, 0xE7, "model_704"}, {86, 0xE8, "jupiter"}, {86, 0xE9, "model_ta2"},
    {86, 0xEA, "model_707"}, {86, 0xEB, "model_705_2x"}, {86, 0xEC, "model_708"}, {86, 0xED, "model_805"},
    {86, 0xEE, "model_705"}, {86, 0xEF, "smartez"},
    {87, 0xE4, "nd9100ht"}, {87, 0xE5, "nd9100h"}, {87, 0xEB, "valvguard"}, {87, 0xEE, "nd800_pt"},
    {87, 0xEF, "nd800"},
    {88, 0xC8, "probe_86x"}, {88, 0xC9, "sitrans_lr300"}, {88, 0xCA, "lr_200"}, {88, 0xCC, "sitrans_lr400"},
    {88, 0xCD, "probe_lu6m"}, {88, 0xCE, "probe_lu12m"}, {88, 0xCF, "probe_lr"}, {88, 0xD1, "sitrans_lr250"},
    {88, 0xD3, "sitrans_lr460"}, {88, 0xD4, "sitrans_lr260"}, {88, 0xD6, "sitrans_lr200"}, {88, 0xD8, "sitrans_aw200"},
    {90, 0xC8, "andrsn1"},
    {91, 0xEB, "ipaq_c520_r520"}, {91, 0xEF, "meso"},
    {92, 0xC8, "excalibur_7000"},
    {93, 0xE0, "pf_wha_gw"}, {93, 0xE1, "pf_wha_adp"}, {93, 0xE2, "pf_wha_ut"}, {93, 0xE3, "pf_wha_rpt"},
    {93, 0xE4, "corrtran"}, {93, 0xE5, "luc_m"}, {93, 0xE6, "mux2700_g"}, {93, 0xE7, "rsd_uo_ex8h"},
    {93, 0xE8, "rsd_ci_ex8h"}, {93, 0xE9, "ksd2_gw2_pro"}, {93, 0xEA, "barcon_m"}, {93, 0xEB, "luc_plus"},
    {93, 0xEC, "pulscon_plus"}, {93, 0xED, "pulscon"}, {93, 0xEE, "barcon"}, {93, 0xEF, "kfd2_hmm_16"},
    {94, 0xEE, "press_dp_xmtr"}, {94, 0xEF, "ai1500"},
    {96, 0xED, "flexbar_3501"}, {96, 0xEE, "flexbar_hrt"}, {96, 0xEF, "flextop_hrt"},
    {97, 0xE4, "condi_a211"}, {97, 0xE5, "cond_a211"}, {97, 0xE6, "oxy_a211"}, {97, 0xE7, "ph_a211"},
    {97, 0xE8, "condi_2211"}, {97, 0xE9, "oxy_2211"}, {97, 0xEA, "cond_2211"}, {97, 0xEB, "ph_2211"},
    {98, 0xD0, "vegaflex_67"}, {98, 0xD1, "vegaflex_66"}, {98, 0xD2, "vegaflex_65"}, {98, 0xD3, "vegaflex_63"},
    {98, 0xD4, "vegaflex_62"}, {98, 0xD5, "vegaflex_61"}, {98, 0xD6, "vegapuls_68"}, {98, 0xD7, "vegapuls_67"},
    {98, 0xD8, "vegapuls_66"}, {98, 0xD9, "vegapuls_65"}, {98, 0xDA, "vegapuls_63"}, {98, 0xDB, "vegapuls_62"},
    {98, 0xDC, "vegapuls_61"},
    {99, 0xED, "m_series"},
    {100, 0x64, "ultraoval"}, {100, 0x65, "exdelta"}, {100, 0x6E, "mass_flo_9401"}, {100, 0x6F, "mass_flo_9801"},
    {100, 0x70, "mass_flo_9201"}, {100, 0x7B, "mass_flo_9431"},
    {101, 0x64, "hdlt"}, {101, 0xC8, "svi"}, {101, 0xC9, "svi2"}, {101, 0xCA, "svi2a"}, {101, 0xCB, "svi2esd"},
    {102, 0xEF, "cls_4_20"},
    {103, 0xE0, "dsth_lsth"}, {103, 0xE1, "dsth_lsth_comp"},
    {104, 0x01, "esr_d"}, {104, 0x0A, "beck_dcm"}, {104, 0xEF, "beck_mk2"},
    {107, 0xEE, "unitrans"}, {107, 0xEF, "t32"},
    {108, 0xEB, "umc2"}, {108, 0xEC, "es"}, {108, 0xED, "vtx"}, {108, 0xEE, "dimf"}, {108, 0xEF, "ust1"},
    {109, 0xDF, "m82", ownHelp}, {109, 0xEE, "dorrick_2718", ownHelp}, {109, 0xEF, "pellum_8093", ownHelp},
    {113, 0xEE, "mt115"},
    {114, 0xDE, "spx"}, {114, 0xDF, "ipxii"}, {114, 0xE0, "ipx"},
    {116, 0xEF, "dmc_r1a"},
    {117, 0xEF, "klay_2000"},
    {120, 0xEF, "burkert8630"},
    {124, 0xEE, "m33_53p"}, {124, 0xEF, "m33_53c"},
    {126, 0xE0, "smt_el"},
    {127, 0x3C, "pascal_ci"}, {127, 0xE0, "ipx"}, {127, 0xEF, "pascal_cv"},
    {128, 0x03, "magflo"},
    {129, 0x7F, "intermag_transmag"},
    {130, 0x7B, "fw_9000"}, {130, 0x7F, "fst_3000"},
    {131, 0x7D, "ip8001"}, {131, 0x7E, "ip8101"}, {131, 0xEF, "f793_e701"},
    {132, 0xEF, "sem_300"},
    {133, 0x7F, "hk_tt01"},
    {134, 0x61, "apt3200"}, {134, 0x6B, "apt3100"}, {134, 0x75, "att2100s"},
    {135, 0x01, "innova_mass"},
    {137, 0xEF, "t798"},
    {140, 0x88, "ltm_100"}, {140, 0x89, "ltm_300"},
    {141, 0x01, "s95_hrt"}, {141, 0x7F, "s95_3u_2"},
    {142, 0x74, "condi_m420"}, {142, 0x75, "cond_m420"}, {142, 0x76, "o2_m420"}, {142, 0x77, "ph_m420"},
    {142, 0x78, "condi7100"}, {142, 0x79, "o2_4100e"}, {142, 0x7A, "cond7100"}, {142, 0x7B, "ph_2100"},
    {143, 0x76, "x2200"}, {143, 0x77, "x5200"}, {143, 0x78, "x9800"}, {143, 0x79, "x3302"}, {143, 0x7A, "ud10"},
    {143, 0x7B, "gt3000"}, {143, 0x7C, "x3301"}, {143, 0x7E, "opecl_rx"}, {143, 0x7F, "eclipse"},
    {144, 0x7D, "ndmi"}, {144, 0x7E, "accu_wave"}, {144, 0x7F, "ncmi"},
    {145, 0xEF, "dezurik_positioner"},
    {146, 0x7F, "analyzer"},
    {147, 0x7A, "wt3600"}, {147, 0x7B, "wt3000"}, {147, 0x7C, "wt2000"},
    {153, 0x77, "metran_303pr"}, {153, 0x79, "metran_150"}, {153, 0x7B, "metran_390"}, {153, 0x7C, "metran_300prm"},
    {153, 0x7D, "metran_49"}, {153, 0x7E, "metran_280"}, {153, 0x7F, "metran_100"},
    {154, 0x7F, "p_series"},
    {155, 0xD3, "d3"},
    {156, 0x01, "kmu_hli"},
    {157, 0x70, "x868"},
    {158, 0x01, "ics_mux"}, {158, 0x02, "ics_1000"}, {158, 0x03, "vos_200"}, {158, 0x04, "ics_9148"},
    {158, 0x05, "is_remote_io"}, {158, 0x06, "is_pac_9192_16ch"}, {158, 0x07, "is_pac_9192_32ch"},
    {159, 0x7F, "D12"},
    {160, 0x02, "pir_2000"}, {160, 0xED, "oxi5000"},
    {161, 0x7C, "lb466"}, {161, 0x7D, "lb491"}, {161, 0x7E, "lb460"}, {161, 0x7F, "lb490"},
    {162, 0xEF, "smartcet_18c"},
    {166, 0x78, "st98"},
    {169, 0x2E, "inv_ia_pressure"}, {169, 0x34, "cft50"},
    {171, 0x01, "smartcal"},
    {173, 0x00, "jtec_gasflowmeter"}, {173, 0x01, "jtec_liquidflowmeter"},
    {174, 0x7F, "pri_150"}, {174, 0x9F, "level_combination_unit"},
    {176, 0x01, "mcr_ts_lp"}, {176, 0x02, "mcr_ht_ts"}, {176, 0x03, "macx_mcr_s_mux_16ch"},
    {176, 0x04, "macx_mcr_s_mux_32ch"},
    {178, 0x7F, "model_32e"},
    {180, 0x01, "yt_2300"}, {180, 0x02, "yt_2400"},
    {181, 0x7F, "series442"}, {181, 0x80, "series642"},
    {182, 0x7F, "v_series"},
    {185, 0x7F, "dmd_331_a"},
    {188, 0x7A, "li_24"}, {188, 0x7B, "apc_2000alw"},
    {189, 0x01, "primo_advanced"},
    {191, 0x7C, "mdl_400"},
    {192, 0xEF, "gt400"},
    {193, 0x01, "cg_asameter"},
    {194, 0x21, "te_52"},
    {195, 0x74, "lsiii_pressure"},
    {196, 0x01, "spectrum_io_module"},
    {197, 0x80, "kc3"}, {197, 0x81, "kc5"},
    {198, 0x80, "torrix"},
    {199, 0x80, "flowsic"},
    {202, 0x80, "sp301"},
    {204, 0x80, "ch420l"}, {204, 0x81, "ch420r"},
    {206, 0x80, "epp300"},
    {207, 0x80, "ep1000"}, {207, 0x81, "ep1001"},
    {211, 0x80, "pad"}, {211, 0x81, "pas"},
    {212, 0x80, "pes"}, {212, 0x82, "hvp"}, {212, 0x85, "hvp1114"}, {212, 0x86, "flow_master"},
    {213, 0x80, "si792p"}, {213, 0x81, "si792c"}, {213, 0x82, "si792t"}, {213, 0x83, "si792e"}, {213, 0x84, "si792d"},
    {219, 0x80, "sharpeye"}, {219, 0x81, "safeye"},
    {223, 0x80, "fl4000"}, {223, 0x81, "s4000ch"}, {223, 0x82, "s4000th"}, {223, 0x83, "ir400"}, {223, 0x84, "ir4000"},
    {223, 0x89, "ts4000h"}, {223, 0x90, "fl310xh"},
    {249, 0x80, "wirelesshart_net_mgr"}, {249, 0x81, "wirelesshart_gateway"}, {249, 0x82, "generic", ownHelp},
    {249, 0x83, "sdc625"}, {249, 0x84, "analys"},
    {24576, 0x80, "esd3000"}, {24576, 0xEC, "est3051t"}, {24576, 0xED, "est3051s"},
    {24577, 0x82, "sdt420"}, {24577, 0xB4, "stf", ownHelp}, {24577, 0xB5, "smf", ownHelp},
    {24578, 0x83, "rt_ex15"},
    {24579, 0x84, "ss"},
    {24580, 0x85, "apm_3dlevelscanner_m"}, {24580, 0x86, "apm_3dlevelscanner_s"},
    {24580, 0x87, "apm_3dlevelscanner_l"},
    {24581, 0x88, "ex200h_positioner"}, {24581, 0x89, "is200h_positioner"},
    {24582, 0x8A, "r3x"},
    {24583, 0x8B, "detcon_700_bridge"},
    {24584, 0x8C, "ultima_xl_xt"}, {24584, 0x9F, "ultimaxeh"}, {24584, 0xBC, "flamegard"}, {24584, 0xF2, "safeye"},
    {24584, 0xF3, "primax"},
    {24585, 0x8D, "cmm_01_mass_flow"}, {24585, 0xC8, "cvm_01"}, {24585, 0xC9, "tdm_01"},
    {24586, 0x81, "sensor_don"},
    {24587, 0x8E, "jlt_6000"},
    {24588, 0x8F, "smartronic_ma"},
    {24589, 0x90, "cms_standard"},
    {24590, 0x91, "millennium_2"}, {24590, 0x9E, "millennium_2_basic"}, {24590, 0xDF, "jb_mphf_series"},
    {24591, 0x92, "him1008"},
    {24592, 0x93, "cxt"}, {24592, 0x94, "cjt"},
    {24593, 0x95, "hbm_165_h"}, {24593, 0x96, "hbm_167_h"}, {24593, 0x97, "wbm_165_h"}, {24593, 0x98, "obm_165_h"},
    {24593, 0x99, "obm_167_h"}, {24593, 0x9A, "mbm_165_h"}, {24593, 0x9B, "mbm_167_h"},
    {24594, 0x9C, "mark_series"},
    {24595, 0x9D, "tr"},
    {24596, 0xA0, "position_xmitter"}, {24596, 0xCE, "valve_monitor_4310"}, {24596, 0xEB, "valve_controller_4350"},
    {24597, 0xA1, "hrt1"}, {24597, 0xF1, "freq_ma"},
    {24598, 0xA2, "dn2510_smartmesh"}, {24598, 0xA3, "m2510_smartmesh"}, {24598, 0xA4, "pm2510_smartmesh"},
    {24599, 0xA5, "vfm_4097"}, {24599, 0xA6, "ifc_031"}, {24599, 0xA7, "ifc_021"}, {24599, 0xA8, "smartpro_cond_8967"},
    {24599, 0xA9, "smartpro_ph_8966"}, {24599, 0xAA, "smartpro_do_8968"},
    {24600, 0xAB, "am_2000"},
    {24601, 0xAC, "mactek_wa"},
    {24602, 0xAD, "csi_9420"},
    {24603, 0xAE, "kms_2"},
    {24604, 0xAF, "mwt_3905"}, {24604, 0xB0, "uwt_1000"}, {24604, 0xB1, "cwt_9020"},
    {24605, 0xB2, "a_1000_h"},
    {24606, 0xB3, "ncs_pt105_ii"}, {24606, 0xCF, "ncs_pt105ii_sp"}, {24606, 0xD0, "ncs_tt105"},
    {24607, 0xB6, "ty_tds_p"}, {24607, 0xB7, "ty_trans_f"}, {24607, 0xB8, "ty_trans_l"}, {24607, 0xB9, "ty_trans_ps"},
    {24607, 0xBA, "ty_trans_a"},
    {24608, 0xBB, "pmh"},
    {24609, 0xBD, "fluxus"},
    {24610, 0xBE, "mrg_10a"}, {24610, 0xBF, "mrf_10"},
    {24611, 0xC0, "ultramate_136_ult"}, {24611, 0xD8, "microguide_132_tdr"}, {24611, 0xD9, "micromate_138_plr"},
    {24612, 0xC1, "flow_control_system"},
    {24613, 0xC2, "axiom"},
    {24614, 0xC3, "eumag"}, {24614, 0xC5, "mtrt"},
    {24615, 0xC4, "ba47x_67x_series"},
    {24616, 0xC6, "cap_30xx"},
    {24617, 0xC7, "nemesis_1000"},
    {24618, 0xCA, "elemer_air_10h"}, {24618, 0xCB, "elemer_air_20h"}, {24618, 0xCC, "elemer_air_30h"},
    {24618, 0xE7, "elemer_sapphire_22"}, {24618, 0xE8, "elemer_100"},
    {24619, 0xCD, "frankenstein"},
    {24620, 0xD1, "wideplus_ba"}, {24620, 0xD2, "wideplus_a"},
    {24621, 0xD3, "oxitec_5000"}, {24621, 0xD4, "comtec_6000"},
    {24622, 0xD5, "ihp"}, {24622, 0xD6, "idp"},
    {24623, 0xD7, "mft_b_series"},
    {24624, 0xDB, "sgh350"},
    {24625, 0xDC, "irmax"}, {24625, 0xDD, "ir_display"},
    {24626, 0xDE, "tixo3"},
    {24627, 0xE0, "master_touch"},
    {24628, 0xE1, "dlt9000"},
    {24629, 0xE2, "ffg_p_level"},
    {24630, 0xE3, "swh_5700_steam"}, {24630, 0xE4, "rwh_5500_relief"}, {24630, 0xE5, "twh_5100_temp"},
    {24631, 0xE6, "n7"},
    {24632, 0xE9, "a2_4_20ma_hrt"},
    {24633, 0xEA, "f0_series"},
};
// clang-format on

inline constexpr auto knownDeviceTypes = [] {
    std::array<EnumEntry, std::size(deviceTypes)> list;
    std::ranges::transform(deviceTypes, list.begin(), [](const DeviceType& type) {
        return EnumEntry{type.ExpandedCode(), type.description};
    });
    return list;
}();

// The known types, and last the one of the selected model.
template <std::uint32_t ownType>
inline constexpr auto deviceTypesWith = [] {
    std::array<EnumEntry, std::size(deviceTypes) + 1> list;
    std::ranges::copy(knownDeviceTypes, list.begin());
    list.back() = {ownType, ownText};
    return list;
}();

// The codes of a manufacturer's devices, first in one byte, then expanded. Manufacturers with a 16-bit id have expanded
// codes only; their codes of one byte stand together under 224.
template <std::uint16_t manufacturer>
inline constexpr auto modelCodesOf = [] {
    constexpr auto types =
        manufacturer == 224
            ? std::ranges::subrange(std::ranges::lower_bound(deviceTypes, 256, {}, &DeviceType::manufacturer),
                                    std::end(deviceTypes))
            : std::ranges::equal_range(deviceTypes, manufacturer, {}, &DeviceType::manufacturer);
    constexpr bool hasShortCodes = manufacturer < 256;
    constexpr bool hasExpandedCodes = manufacturer != 224;
    std::array<EnumEntry, types.size() * (hasShortCodes + hasExpandedCodes)> list;
    auto next = list.begin();
    if (hasShortCodes)
    {
        next = std::ranges::transform(types, next, [](const DeviceType& type) {
                   return EnumEntry{type.code, type.description, type.help};
               }).out;
    }
    if (hasExpandedCodes)
    {
        std::ranges::transform(types, next, [](const DeviceType& type) {
            return EnumEntry{type.ExpandedCode(), type.description, type.help};
        });
    }
    return list;
}();

// The transmitter's own manufacturer: the other devices, and last the selected model.
template <std::uint32_t model>
inline constexpr auto ownModelCodes = [] {
    std::array<EnumEntry, modelCodesOf<109>.size() + 2> list;
    const auto next = std::ranges::copy(modelCodesOf<109>, list.begin()).out;
    next[0] = {model & 0xFF, ownText, ownHelp};
    next[1] = {model, ownText, ownHelp};
    return list;
}();
}
