import type { PartialDictionary } from '../types';

export default {
  title: 'Ajustes',
  versionBadge: 'v{{version}} (Compilación {{build}})',
  footerVersion: 'Zorvanik POS v{{version}} (Compilación {{build}}) · Canal de Producción',
  language: {
    sectionTitle: 'Idioma',
    updatedTitle: 'Idioma actualizado',
  },
  workHours: {
    sectionTitle: 'Horas de trabajo y reloj checador',
    clockedIn: 'Turno activo',
    since: 'Desde: {{date}}',
    clockIn: 'Registrar entrada',
    clockOut: 'Registrar salida',
    overtime: 'Horas extra',
    recentShifts: 'Turnos recientes',
    markAllDoneClose: 'Marcar todo completado y cerrar',
  },
  analytics: {
    sectionTitle: 'Panel de analíticas',
    totalRevenue: 'Ingresos totales',
  },
  terminal: {
    sectionTitle: 'Ajustes de terminal',
  },
  stripe: {
    posBadgeTest: 'POS: MODO PRUEBAS',
    posBadgeLive: 'POS: PRODUCCIÓN REAL',
    posTestToastTitle: 'Modo Pruebas POS activo',
    webLiveBtn: 'SITIO WEB EN VIVO',
    webTestBtn: 'SITIO WEB PRUEBAS',
    readerConnectionTitle: 'Conexión del lector Stripe',
    statusConnected: 'Conectado',
    pairedBadge: 'EMPAREJADO • BLE 5.0',
    updateReaderBtn: 'Actualizar firmware del lector',
    internetTab: 'Internet (Wi-Fi)',
    bluetoothTab: 'Bluetooth (M2 / Chipper 2X)',
    usbTab: 'USB (Android)',
    simulationMode: 'Activar modo simulación (Solo desarrollo)',
    discoverSmart: 'Buscar lectores inteligentes',
    discoverBluetooth: 'Buscar lectores Bluetooth',
    simulatedSuffix: ' (Simulado)',
  },
  printer: {
    sectionTitle: 'Impresora de recibos',
    autoPrint: 'Imprimir recibos automáticamente',
    paperWidth: 'Ancho del papel térmico',
    paperWidth80: '80mm (42 col.)',
    testKitchenTicket: 'Comanda de prueba',
    kickCashDrawer: 'Abrir cajón',
    driverRapport: 'Reporte de repartidor',
    drawerOpenedTitle: 'Cajón de efectivo abierto',
    jobMeta: '{{target}} • {{width}} • {{bytes}} bytes • {{mode}}',
  },
  ota: {
    binaryVersionValue: 'v{{version}} (Comp. {{build}})',
    runtimeVersionValue: 'rv-{{runtime}}',
    checkUpdatesBtn: 'Buscar actualizaciones OTA',
    toastUpToDate: 'El POS está actualizado',
    toastDownloadingApkDetail: 'zorvanik-pos-v{{version}}.apk desde Zorvanik CDN',
  },
  location: {
    sectionTitle: 'Sucursal',
  },
  driverModal: {
    pooledFleet: 'Flota compartida',
  },
  logout: {
    button: 'Cerrar sesión',
  },
} satisfies PartialDictionary['settings'];
