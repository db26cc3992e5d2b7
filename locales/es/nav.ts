/*
 * Gives the Spanish labels for the main tabs, the connection status in the header, and the notice
 * about cash orders that could not be sent.
 */
import type { LocaleDictionary } from '../types';

/**
 * The badge has a form for one and for several, while the body covers both with "(s)" and needs no
 * pair. Its "3 intentos" is literal text, so it must be edited by hand if the number of attempts
 * changes.
 */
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
    syncing: 'Sincronizando ({{count}})',
    offlineQueued: 'Sin conexión ({{count}} en cola)',
    noLocationSelected: 'Ninguna ubicación seleccionada',
    deadLetterCashBadge_one: '{{count}} venta en efectivo sin enviar',
    deadLetterCashBadge_other: '{{count}} ventas en efectivo sin enviar',
    deadLetterCashTitle: 'Pedidos en efectivo sin enviar',
    deadLetterCashBody:
      '{{count}} pedido(s) pagado(s) en efectivo sin conexión no se pudieron enviar tras 3 intentos y necesitan la revisión de un gerente: {{details}}',
    deadLetterCashItem: 'Pedido {{key}} ({{amount}}): {{reason}}',
    deadLetterRetryAll: 'Reintentar todo',
    deadLetterDismissAll: 'Descartar',
  },
  loading: 'Cargando...',
} satisfies LocaleDictionary['nav'];
