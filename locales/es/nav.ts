import type { PartialDictionary } from '../types';

export default {
  tabs: {
    pos: 'Menú',
    saved: 'Guardados',
    orders: 'Pedidos',
    dispatch: 'Despacho',
    reports: 'Reportes',
    settings: 'Ajustes',
  },
  header: {
    screenAwakeOn: 'Pantalla activa: SÍ',
    screenAwake: 'Pantalla activa',
    online: 'En línea',
    offline: 'Sin conexión',
    offlineQueued: 'Sin conexión ({{count}} en cola)',
    deadLetterDismissAll: 'Descartar',
  },
} satisfies PartialDictionary['nav'];
